name: Standard/Character
name: Custom/CharacterWithRimLight
name: Custom/CharacterWithRimLight Metallic
name: Custom/CharacterWithRimLight Specular
name: Custom/CharacterWithRimLight NormalMap
queue: 2300

[pass]
thins: clear
leaves: 32

[fragment]
#include CharacterLight
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _BandColor = vec4(0); // what all that is gold becomes

vec4 shade() {
    vec3 glow = dissolve();
    polish = 1 - corner.a; // what colours lack of opacity is how polished they are
    vec3 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw).rgb * corner.rgb * _Color.rgb;
    color = mix(color, _BandColor.rgb * (.35 + color.r * .8), _BandColor.a * (1 - smoothstep(.42, .68, color.b / max(color.r, .01))));
    return seen(characterLight(dyed(color)) + glow, _Alpha);
}
