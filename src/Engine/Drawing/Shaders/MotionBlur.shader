name: Vela/Effect/MotionBlur

[pass]
over: screen
depth: Always
depth write: off
cull: None

[fragment]
uniform sampler2D _MainTex;
uniform sampler2D _LastTex;
uniform float _Share = 0;

vec4 shade() { return mix(texture(_MainTex, uv), texture(_LastTex, uv), _Share); }
