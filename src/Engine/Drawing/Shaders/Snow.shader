name: Vela/Effect/Snow
queue: 3010

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off
cull: None

[fragment]
uniform vec4 _Size = vec4(18, 11, 0, 0); // metres of the plane: whole numbers, so that planes meet without a seam

// One flake in each cell, somewhere in it; some cells have none.
float flakes(vec2 at, float size) {
    vec2 cell = floor(at), chance = fract(sin(vec2(dot(cell, vec2(12.9898, 78.233)), dot(cell, vec2(39.346, 11.135)))) * 43758.5453);
    vec2 middle = .25 + chance * .5;
    return chance.x + chance.y < 1.25 ? 1 - smoothstep(size * .3, size, distance(fract(at), middle)) : 0.0;
}

vec4 shade() {
    vec2 at = uv.xy * _Size.xy;
    float drift = sin(eye.w * .4) * .5;
    float snow = flakes(at * 1.0 + vec2(drift, eye.w * .9), .085)
        + flakes(at * 2.0 + vec2(drift * 1.4 + eye.w * .12, eye.w * 1.25 + 3), .1) * .8
        + flakes(at * 4.0 + vec2(drift - eye.w * .1, eye.w * 1.7 + 7), .12) * .55;
    return vec4(_Color.rgb, min(snow, 1) * _Color.a * _Alpha);
}
