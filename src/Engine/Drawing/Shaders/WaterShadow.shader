name: Scene/WaterShadow
queue: 2910

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off

[fragment]
// Something dark in the water, soft at its rim. Only who looks down sees it: to others the water mirrors the sky.
vec4 shade() {
    float down = normalize(eye.xyz - world).y;
    return seen(toLight(_Color.rgb), _Color.a * smoothstep(0, .9, corner.a) * smoothstep(.3, .8, down) * _Alpha);
}
