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

// A figure behind something else shows through it: in the colour of the evening's haze, plainest at its outline.
vec4 shade() {
    float edge = 1 - abs(dot(faceNormal(), normalize(eye.xyz - world)));
    vec3 color = toLight(mix(fogColor.rgb, _TransparentColor.rgb, .12)) * (.8 + .7 * edge);
    return vec4(color, _TransparentColor.a * _Alpha * (.5 + .2 * edge));
}
