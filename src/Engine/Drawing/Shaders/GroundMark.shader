name: Effects/GroundMark
queue: 2011

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off
spares: 32
cull: None

[vertex]
// Comes a little nearer along the way to the eye, as shadows do, so that grass roots and pebbles don't cut it.
void move(inout Vertex v) {
    v.position += normalize(eye.xyz - v.position) * .3;
}

[fragment]
// uv has the place within the mark, then the mark's size in metres. Its border is what one sees from afar: within, the floor and who stands on it
// stay in sight, and what has filled is a little fuller. Full and more, it is only a trace.
vec4 shade() {
    vec2 border = min(uv.xy, 1 - uv.xy) * uv.zw;
    float within = min(border.x, border.y), edge = 1 - smoothstep(.1, .22, within);
    float front = abs(uv.y - _Amount) * uv.w;
    float filled = (uv.y < _Amount ? .2 : .05) + .3 * (1 - smoothstep(0, 1.3, within));
    float glow = max(edge, .8 * (1 - smoothstep(.05, .3, front)));
    if (_Amount >= 1) return vec4(toLight(vec3(.86, .84, .82)), (.1 + .4 * edge) * _Alpha);
    vec3 color = mix(_Color.rgb, vec3(1, .78, .5), glow);
    return vec4(toLight(color), min(max(filled, glow * .9) * _Alpha, .9));
}
