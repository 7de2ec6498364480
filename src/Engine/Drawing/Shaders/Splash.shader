name: Vela/Effect/RainSplash
queue: 3005

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off
cull: None

[shared]
uniform float _Speed = 1.6; // bursts a second

[vertex]
// Each drop falls somewhere else than the last.
void move(inout Vertex v) {
    float burst = floor(eye.w * _Speed + v.uv2.x);
    vec2 chance = fract(sin(vec2(burst * 12.9898 + v.uv2.y * 78.233, burst * 39.346 + v.uv2.x * 11.135)) * 43758.5453);
    v.position.xz += (chance - .5) * 4;
}

[fragment]
vec4 shade() {
    float time = fract(eye.w * _Speed + uv.z);
    float away = length(uv.xy * 2 - 1);
    float ring = 1 - smoothstep(0, .16, abs(away - time * .85));
    float drop = (1 - smoothstep(0, .22, away)) * clamp(1 - time * 5, 0, 1);
    return vec4(_Color.rgb, max(ring * (1 - time), drop) * _Color.a * _Alpha);
}
