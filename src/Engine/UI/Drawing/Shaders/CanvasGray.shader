name: UI/Gray
queue: 3000

[pass]

[fragment]
vec4 shade() { return greyed(look()) * paint; }
