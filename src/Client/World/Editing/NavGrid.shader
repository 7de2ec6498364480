name: Editor/NavGrid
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
vec4 shade() {
    return vec4(corner.rgb, .4);
}
