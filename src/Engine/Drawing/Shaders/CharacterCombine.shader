name: Custom/CharacterCombineWithRimLight
name: Custom/CharacterCombineFade
queue: 2300

[pass]
thins: clear
leaves: 32

[fragment]
#include CharacterLight
// Body, head and weapon in one mesh: the whole part of u says whose picture it is.
uniform sampler2D _MainTex;
uniform sampler2D _MainTex1;
uniform sampler2D _MainTex2;
uniform vec4 _Color1 = vec4(1, 1, 1, 1);
uniform vec4 _Color2 = vec4(1, 1, 1, 1);

vec4 shade() {
    ofLightFromBehind = 1;
    vec3 glow = dissolve();
    vec4 color = uv.x < 1 ? texture(_MainTex, uv.xy) * _Color
        : uv.x < 2 ? texture(_MainTex1, uv.xy - vec2(1, 0)) * _Color1 : texture(_MainTex2, uv.xy - vec2(2, 0)) * _Color2;
    color.rgb *= corner.rgb;
    polish = clamp(1 - color.a, 0, 1); // as in Character
    return seen(characterLight(uv.x < 1 ? dyed(color.rgb) : color.rgb) + glow, _Alpha);
}
