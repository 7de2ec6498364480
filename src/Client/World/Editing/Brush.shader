name: Editor/Brush
queue: 3000

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off
cull: None

[vertex]
// Comes nearer along the way to the eye: it keeps its place in the picture, and slopes don't cut it.
void move(inout Vertex v) {
    v.position += normalize(eye.xyz - v.position) * .6;
}

[fragment]
uniform sampler2D _ShadowTex;

vec4 shade() { return vec4(1, .8, .3, texture(_ShadowTex, uv.xy).a * .4); }
