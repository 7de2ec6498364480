name: Standard/Copy

[pass]
over: screen

[fragment]
uniform sampler2D _MainTex;

vec4 shade() { return texture(_MainTex, uv); }
