name: Standard/Overlay
name: Custom/CharacterOverlay
name: Custom/CharacterCombineOverlay
queue: 2250

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth: Greater
depth write: off

[fragment]
uniform vec4 _TransparentColor = vec4(.15, .43, .97, 1);

// A figure behind something else shows through it, brightest at its outline.
vec4 shade() {
    float edge = 1 - abs(dot(faceNormal(), normalize(eye.xyz - world)));
    return vec4(_TransparentColor.rgb * (.7 + .6 * edge), _TransparentColor.a * _Alpha * (.45 + .5 * edge));
}
