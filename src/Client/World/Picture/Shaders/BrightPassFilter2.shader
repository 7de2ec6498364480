name: Vela/Effect/BrightPassFilter2

[shared]
uniform sampler2D _MainTex;
uniform vec4 _Threshhold = vec4(.5, .5, .5, .5);

[pass]
over: screen

[fragment]
vec4 shade() { return vec4(max(texture(_MainTex, uv).rgb - _Threshhold.x, 0), 1); }

[pass]
over: screen

[fragment]
vec4 shade() { return vec4(max(texture(_MainTex, uv).rgb - _Threshhold.rgb, 0), 1); }
