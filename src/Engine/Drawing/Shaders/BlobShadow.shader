name: Scene/BlobShadow
queue: 2010

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off

[vertex]
// Comes nearer along the way to the eye: it keeps its place in the picture, and slopes don't cut it.
void move(inout Vertex v) {
    v.position += normalize(eye.xyz - v.position) * .35;
}

[fragment]
vec4 shade() {
    return seen(toLight(_Color.rgb), _Color.a * smoothstep(0, .8, corner.a) * _Alpha);
}
