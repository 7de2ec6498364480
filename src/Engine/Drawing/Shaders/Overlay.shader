name: Standard/Overlay
name: Custom/CharacterOverlay
name: Custom/CharacterCombineOverlay
queue: 2250

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth: Greater
depth write: off

[vertex]
uniform float _Apart = .45; // what is nearer to the figure than this hides nothing of it, such as the ground around soles

// Comes nearer along the way to the eye, and so keeps its place in the picture.
void move(inout Vertex v) {
    v.position += normalize(eye.xyz - v.position) * _Apart;
}

[fragment]
uniform vec4 _TransparentColor = vec4(.15, .43, .97, 1);

// A figure behind something else shows through it: pale, and plainest at its outline. It is drawn after all that hides it, and before its own parts.
vec4 shade() {
    if (_Amount > 0 || followed.w <= 0) discard; // films show whom they want to
    float edge = 1 - abs(dot(faceNormal(), normalize(eye.xyz - world)));
    vec3 color = mix(vec3(1, .93, .8), _TransparentColor.rgb, .12);
    return vec4(color, _TransparentColor.a * _Alpha * (.4 + .45 * smoothstep(.3, .9, edge)));
}
