name: Vela/Effect/BlurAndFlares

[shared]
uniform sampler2D _MainTex;
uniform vec4 _Offsets = vec4(0, 0, 0, 0); // one step of the blur
uniform vec4 _Threshhold = vec4(0, 1, 0, 0);
uniform vec4 _TintColor = vec4(1, 1, 1, 1);
uniform float _Saturation = 1;
uniform float _StretchWidth = 1;

[pass]
over: screen

[fragment]
vec4 shade() { return texture(_MainTex, uv); }

[pass]
over: screen

[fragment]
// A streak has the strongest light along its way.
vec4 shade() {
    vec4 strongest = texture(_MainTex, uv);
    for (int i = 1; i <= 3; i++) {
        vec2 step = _Offsets.xy * _StretchWidth * i;
        strongest = max(strongest, max(texture(_MainTex, uv + step), texture(_MainTex, uv - step)));
    }
    return strongest;
}

[pass]
over: screen

[fragment]
vec4 shade() { return vec4(max(texture(_MainTex, uv).rgb - _Threshhold.x, 0) * _Threshhold.y, 1); }

[pass]
over: screen

[fragment]
vec4 shade() {
    vec3 color = texture(_MainTex, uv).rgb;
    return vec4(mix(vec3(dot(color, vec3(.3, .59, .11))), color, _Saturation) * _TintColor.rgb, 1);
}

[pass]
over: screen

[fragment]
vec4 shade() {
    vec2 step = _Offsets.xy;
    return texture(_MainTex, uv) * .225 + (texture(_MainTex, uv + step) + texture(_MainTex, uv - step)) * .15 +
        (texture(_MainTex, uv + step * 2) + texture(_MainTex, uv - step * 2)) * .11 + (texture(_MainTex, uv + step * 3) + texture(_MainTex, uv - step * 3)) * .075 +
        (texture(_MainTex, uv + step * 4) + texture(_MainTex, uv - step * 4)) * .0525;
}
