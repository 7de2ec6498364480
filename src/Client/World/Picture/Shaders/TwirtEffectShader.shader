name: Vela/Effect/TwirtEffectShader

[pass]
over: screen

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _RotationMatrix = vec4(1, 0, 0, 1); // its two rows
uniform vec4 _CenterRadius = vec4(.5, .5, .3, .3);
uniform float _Angle = 0;

vec4 shade() {
    vec2 away = uv - _CenterRadius.xy;
    float rest = clamp(1 - length(away / _CenterRadius.zw), 0, 1), turn = _Angle * rest * rest;
    vec2 turned = vec2(away.x * cos(turn) - away.y * sin(turn), away.x * sin(turn) + away.y * cos(turn));
    return texture(_MainTex, turned + _CenterRadius.xy);
}
