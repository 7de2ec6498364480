name: Scene/TerrainMeadow
queue: 2005

[pass]
covers: much

[fragment]
// Looks as Scene/TerrainPlain does where nothing is steep, for less.
#include PlainGround

vec4 shade() {
    vec3 color = lightened(texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw).rgb, texture(_DetailTex, world.xz / detailSide).rgb);
    return seen(toLight(color * corner.rgb * _Color.rgb) * lightOn(normalize(normal)), 1);
}
