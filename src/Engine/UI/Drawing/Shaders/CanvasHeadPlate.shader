name: UI/HeadPlate
queue: 3000

[pass]

[vertex]
uniform mat4 _GAME_CAM_MATRIX_VP;

// The normal holds a point of the world: what lies in the middle of the canvas appears over it. Without one it stays.
vec4 placed(vec4 onCanvas, vec3 target) {
    if (target == vec3(0)) return onCanvas;
    vec4 there = _GAME_CAM_MATRIX_VP * vec4(target, 1);
    if (there.w <= 0) return vec4(3, 3, 3, 1); // behind the camera
    return vec4(onCanvas.xy / onCanvas.w + there.xy / there.w, 0, 1);
}

[fragment]
vec4 shade() { return look() * paint; }
