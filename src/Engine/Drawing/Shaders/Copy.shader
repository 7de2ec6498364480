name: Standard/Copy

[pass]
over: screen
depth: Always
depth write: off
cull: None

[fragment]
uniform sampler2D _MainTex;

vec4 shade() { return texture(_MainTex, uv); }
