name: Vela/Effect/Refractor

[pass]
over: screen

[fragment]
uniform sampler2D _MainTex;
uniform sampler2D _DistortionMap; // how far to the side and up, from 0 to 1
uniform float _DistortionPower = 0;
uniform float _DistortionPower2 = 0;
uniform float _DistortionScrollX = 0;
uniform float _DistortionScrollY = 0;
uniform float _DistortionScaleX = 1;
uniform float _DistortionScaleY = 1;
uniform float _DistortionScrollX2 = 0;
uniform float _DistortionScrollY2 = 0;
uniform float _DistortionScaleX2 = 1;
uniform float _DistortionScaleY2 = 1;

vec4 shade() {
    vec2 first = texture(_DistortionMap, uv * vec2(_DistortionScaleX, _DistortionScaleY) + vec2(_DistortionScrollX, _DistortionScrollY)).rg - .5;
    vec2 second = texture(_DistortionMap, uv * vec2(_DistortionScaleX2, _DistortionScaleY2) + vec2(_DistortionScrollX2, _DistortionScrollY2)).rg - .5;
    return texture(_MainTex, uv + first * _DistortionPower + second * _DistortionPower2);
}
