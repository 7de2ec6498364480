name: Vela/Effect/TopGradualColor

[pass]
over: screen

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _GradualColor = vec4(0, .2, 1, 1);
uniform float _fGradualStart = 2;
uniform float _fGradualEnd = 1;
uniform float _fGradualExp = 3;
uniform vec4 _VecViewDirection = vec4(0, 0, 1, 0);
uniform vec4 _vColorAdjustParam = vec4(1, 0, 3, 1); // strength of colours, addition, power of the gradient's colour, brightness
uniform vec4 _GradualBaseColor = vec4(1, 1, 1, 1);

// Heights count from the middle of the picture, and from the horizon.
vec4 shade() {
    vec3 color = texture(_MainTex, uv).rgb;
    color = mix(vec3(dot(color, vec3(.3, .59, .11))), color, _vColorAdjustParam.x) * _GradualBaseColor.rgb * _vColorAdjustParam.w + _vColorAdjustParam.y;
    float high = clamp((uv.y * 2 + _VecViewDirection.y - _fGradualEnd) / (_fGradualStart - _fGradualEnd), 0, 1);
    return vec4(color + _GradualColor.rgb * pow(high, _fGradualExp) * _vColorAdjustParam.z / 3 * (1 - color), 1);
}
