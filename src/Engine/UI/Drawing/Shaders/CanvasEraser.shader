name: UI/Eraser
queue: 3000

[pass]

[fragment]
uniform sampler2D _RendTex;

// A cover that is gone where the texture was wiped clear.
vec4 shade() { return look() * paint * texture(_RendTex, place).a; }
