name: Debug/Lines
queue: 4000

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth: Always
depth write: off
cull: None

[fragment]
vec4 shade() { return _Color; }
