name: Standard/Dissolve
name: Custom/CharacterDissolve
queue: 2450

[pass]

[fragment]
#include CharacterLight
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform sampler2D _NoiseTex;
uniform vec4 _DissolveColor = vec4(1, .62, .25, 1);

// Gone where the noise lies below the amount; the edge glows.
vec4 shade() {
    float left = texture(_NoiseTex, fract(vec2(world.x + world.z, world.y) * .8)).r - _Amount * 1.01;
    if (left < 0) discard;
    vec3 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw).rgb * corner.rgb * _Color.rgb;
    float glow = (1 - smoothstep(0, .08, left)) * min(_Amount * 20, 1);
    return seen(characterLight(color) + toLight(_DissolveColor.rgb) * glow * 2, 1);
}
