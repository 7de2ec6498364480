name: Standard/LaidOver

[pass]
over: screen
blend: One OneMinusSourceAlpha

[fragment]
uniform sampler2D _MainTex;

// What was drawn into a picture comes multiplied by its alpha.
vec4 shade() { return texelFetch(_MainTex, ivec2(gl_FragCoord.xy), 0); }
