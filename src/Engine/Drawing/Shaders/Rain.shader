name: Vela/Effect/Rain
queue: 3010

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off
cull: None

[shared]
uniform float _HalfWidth = .043; // of a streak, as its mesh has it
uniform float _Near = 2;         // nearer than this they would be in the eye

[vertex]
// Streaks hang in the mesh as seen from the front: here they turn to the eye.
void move(inout Vertex v) {
    float side = v.uv.x * 2 - 1;
    vec3 middle = v.position - vec3(side * _HalfWidth, 0, 0);
    v.position = middle + normalize(vec3(eye.z - middle.z, 0, middle.x - eye.x)) * side * _HalfWidth * .3;
}

[fragment]
vec4 shade() {
    float shape = (1 - abs(uv.x * 2 - 1)) * uv.y * (1 - uv.y) * 4;
    float away = distance(world, eye.xyz);
    float strength = clamp((away - _Near) * .4, 0, 1) * clamp(1.7 - away * .038, 0, 1);
    return vec4(_Color.rgb, shape * strength * _Color.a * _Alpha);
}
