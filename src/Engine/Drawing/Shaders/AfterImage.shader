name: Vela/Effect/AfterImage
queue: 3000

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off

[fragment]
// Brightest at its outline. It lies a little behind its place, so that whoever still stands there covers it.
vec4 shade() {
    const float behind = .4;
    vec3 away = normalize(world - eye.xyz);
    vec4 place = toClip * vec4(world + away * behind, 1);
    gl_FragDepth = place.z / place.w * .5 + .5;
    float edge = 1 - abs(dot(faceNormal(), away));
    return vec4(_Color.rgb, _Color.a * _Alpha * (.35 + .9 * edge));
}
