name: Editor/NavGrid
queue: 3000

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off
cull: None

[fragment]
vec4 shade() {
    return vec4(corner.rgb, .4);
}
