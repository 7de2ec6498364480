name: UI/SceneBox
queue: 3000

[pass]

[fragment]
uniform sampler2D _MaskTex;
uniform bool ENABLE_MASK;

// What a camera drew of a stage, cut by a mask if there is one.
vec4 shade() {
#if PAGES
    vec4 seen = look();
#else
    vec4 seen = texture(picture, uvs.xy);
    if (pageAndLook.y >= 1.0) seen = greyed(seen);
#endif
    return seen * paint * (ENABLE_MASK ? texture(_MaskTex, place).a : 1.0);
}
