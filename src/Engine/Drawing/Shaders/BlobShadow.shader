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
uniform vec4 _SideColor = vec4(0); // a thin ring around the feet
uniform vec4 _RingColor = vec4(0); // another one around that

float ring(float from) {
    return smoothstep(from, from + .03, corner.a) * (1 - smoothstep(from + .08, from + .11, corner.a));
}

vec4 shade() {
    ofFight = 1;
    float side = _SideColor.a * ring(.17), outer = _RingColor.a * ring(.03);
    vec3 color = mix(mix(_Color.rgb, _SideColor.rgb, side), _RingColor.rgb, outer);
    return seen(toLight(color), mix(_Color.a * smoothstep(0, .8, corner.a), 1, max(side, outer)) * _Alpha);
}
