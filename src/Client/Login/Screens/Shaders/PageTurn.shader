name: Vela/Effect/PageTurn

[pass]
cull: None

[vertex]
uniform float _Turned = 0; // from 0, where the page covers the picture, to 1, where it is gone
const float roll = .16, lean = .22;

// The mesh is a square yard. It fills the picture and rolls up from the lower right, over a line that moves to the left.
void move(inout Vertex v) {
    v.uv = v.position.xz + .5;
    vec2 at = v.position.xz * 2 * lens.xy, way = normalize(vec2(1, -lean));
    float reach = dot(lens.xy, abs(way)), line = mix(reach, -reach - roll * 3.2, _Turned);
    float over = dot(at, way) - line, angle = clamp(over / roll, 0, 3.1416);
    float high = 0;
    if (over > 0) {
        float along = angle < 3.1416 ? sin(angle) * roll : 3.1416 * roll - over;
        at += way * (along - over);
        high = (1 - cos(angle)) * roll;
    }
    v.color = vec4(cos(angle), 0, 0, 1);
    v.position = eye.xyz + eyeRight.xyz * at.x + eyeUp.xyz * at.y + eyeForward.xyz * (2 - high);
}

[fragment]
uniform sampler2D _MainTex;
const vec3 paper = vec3(.93, .88, .78);

// Its back is paper through which the picture shines. It is darkest where it stands upright.
vec4 shade() {
    vec3 color = texture(_MainTex, uv.xy).rgb;
    float facing = corner.x;
    return vec4(facing >= 0 ? color * mix(.55, 1, facing) : mix(paper, color, .12) * mix(.62, 1, -facing), 1);
}
