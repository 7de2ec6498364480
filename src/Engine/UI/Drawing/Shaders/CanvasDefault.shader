name: UI/Default
queue: 3000

[pass]

[fragment]
vec4 shade() { return look() * paint; }
