name: Standard/LaidOver

[pass]
over: screen
blend: One OneMinusSourceAlpha

[fragment]
uniform sampler2D _MainTex;

// What was drawn into a picture comes multiplied by its alpha.
vec4 shade() { return texture(_MainTex, uv); }
