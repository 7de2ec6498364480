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
uniform vec4 _RingColor = vec4(0); // a ring around it

vec4 shade() {
    float ring = _RingColor.a * smoothstep(.03, .06, corner.a) * (1 - smoothstep(.11, .14, corner.a));
    return seen(toLight(mix(_Color.rgb, _RingColor.rgb, ring)), mix(_Color.a * smoothstep(0, .8, corner.a), 1, ring) * _Alpha);
}
