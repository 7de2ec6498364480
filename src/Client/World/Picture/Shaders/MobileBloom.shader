name: Hidden/MobileBloom
name: Hidden/PEMobileBloom
name: PP/Bloom
name: PP/ScreenBlur

[shared]
uniform sampler2D _MainTex;
uniform vec4 _ColorMix = vec4(1, 1, 1, 1);
uniform vec4 _Parameter = vec4(0, 0, 0, .5); // a quarter of the share of the colour in the glow; w: what is brighter glows

vec4 around(vec2 step) {
    return texture(_MainTex, uv) * .24 + (texture(_MainTex, uv + step * 1.4) + texture(_MainTex, uv - step * 1.4)) * .25 +
        (texture(_MainTex, uv + step * 3.4) + texture(_MainTex, uv - step * 3.4)) * .13;
}

// Four pixels at once: the source is four times as large.
vec3 four() {
    vec2 pixel = 1 / vec2(textureSize(_MainTex, 0));
    return (texture(_MainTex, uv + pixel).rgb + texture(_MainTex, uv - pixel).rgb + texture(_MainTex, uv + pixel * vec2(1, -1)).rgb + texture(_MainTex, uv + pixel * vec2(-1, 1)).rgb) / 4;
}

vec3 tinted(vec3 glow) { return mix(glow, dot(glow, vec3(.4)) * _ColorMix.rgb, _Parameter.x * 4); }

[pass]
over: screen

[fragment]
vec4 shade() { return texture(_MainTex, uv); }

[pass]
over: screen

[fragment]
vec4 shade() {
    vec3 color = four();
    float strongest = max(color.r, max(color.g, color.b));
    return vec4(tinted(color * max(strongest - _Parameter.w, 0) / max(strongest, .001)), 1);
}

[pass]
over: screen

[fragment]
vec4 shade() { return around(vec2(1.0 / textureSize(_MainTex, 0).x, 0)); }

[pass]
over: screen

[fragment]
vec4 shade() { return around(vec2(0, 1.0 / textureSize(_MainTex, 0).y)); }

[pass]
over: screen

[fragment]
uniform sampler2D _Bloom;

vec4 shade() {
    vec3 color = texture(_MainTex, uv).rgb, glow = texture(_Bloom, uv).rgb;
    return vec4(color + glow * (1 - color * .5), 1);
}

[pass]
over: screen

[fragment]
vec4 shade() { return vec4(tinted(four()) * vec3(.7, .3, .3), 1); }
