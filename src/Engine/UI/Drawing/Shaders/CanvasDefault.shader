name: UI/Default
queue: 3000

[pass]

[fragment]
vec4 shade() {
    vec4 c = texel(uvs.xy);
    if (isMasked()) c *= texel(uvs.zw).a;
    if (isGrey()) c = greyed(c);
    return c * paint;
}
