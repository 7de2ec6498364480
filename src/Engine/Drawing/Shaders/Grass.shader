name: Standard/Grass
name: Scene/Grass
queue: 2450

[pass]
cull: None

[vertex]
uniform bool USE_BILLBOARD;               // tufts turn to the eye, or stand as they grew
uniform vec4 _CameraPosition = vec4(0);   // of the eye; w: 1 / square of the distance where grass ends
uniform vec4 _CameraRight = vec4(1, 0, 0, 0);
uniform vec4 _WaveAndDistance = vec4(.11, 2, 1.8, 0); // of the wind: strength, speed, amount

const float ways = 64, aroundAll = 6.2832;

// All corners of a tuft lie at its foot. The tangent says how far each goes: to the side, and up. Its z is 0 at the foot and
// 1 at the top, and more where somebody treads it down; w tells where in the wave it begins, and in whole 256th which way it lies.
void move(inout Vertex v) {
    vec3 foot = v.position, away = foot - _CameraPosition.xyz;
    float fade = 1 - smoothstep(.45, 1, dot(away, away) * _CameraPosition.w);
    v.normal = vec3(0, 1, 0);
    v.color.rgb *= v.tangent.y > 0 ? 1 : 1.5; // the feet are dark, but the ground shines through
    if (fade <= 0) return;
    vec3 side = _CameraRight.xyz;
    if (!USE_BILLBOARD) {
        float turn = fract(dot(foot.xz, vec2(12.9898, 78.233))) * aroundAll;
        side = vec3(cos(turn), 0, sin(turn));
    }
    if (v.tangent.y == 0) {
        v.position += side * v.tangent.x * fade;
        return;
    }

    float wave = eye.w * _WaveAndDistance.y + foot.x * .35 + foot.z * .25 + mod(v.tangent.w, 256) * .006;
    float sway = (sin(wave) + .35 * sin(wave * 2.7)) * _WaveAndDistance.x * _WaveAndDistance.z;
    vec2 lean = vec2(1, .6) * sway * min(v.tangent.z, 1);

    float high = 1;
    if (v.tangent.z > 1) {
        float trodden = smoothstep(4, 26, v.tangent.z) * 1.35, way = (floor(v.tangent.w / 256) - 1) * aroundAll / ways;
        lean = mix(lean, vec2(cos(way), sin(way)) * sin(trodden), clamp(trodden * 2, 0, 1));
        high = cos(trodden);
    }
    v.position += (side * v.tangent.x + vec3(lean.x, high, lean.y) * v.tangent.y) * fade;
}

[fragment]
uniform sampler2D _MainTex;

vec4 shade() {
    vec4 color = texture(_MainTex, uv.xy) * corner;
    if (color.a < _Cutoff) discard;
    // The grass colour of the game is a half: twice its strength.
    return seen(toLight(color.rgb * min(_Color.rgb * 2, 1)) * lightOn(vec3(0, 1, 0)), 1);
}
