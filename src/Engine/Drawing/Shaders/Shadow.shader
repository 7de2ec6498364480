name: Shadow/Solid

[pass]

[fragment]
vec4 shade() { return vec4(1); }
