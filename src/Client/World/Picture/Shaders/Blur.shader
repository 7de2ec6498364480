name: Vela/Effect/Blur

[shared]
uniform sampler2D _MainTex;
uniform vec4 _Parameter = vec4(1, -1, 0, 0); // width of the blur

vec4 along(vec2 way) {
    vec2 step = way * _Parameter.x / vec2(textureSize(_MainTex, 0));
    return texture(_MainTex, uv) * .32 + (texture(_MainTex, uv + step * 1.4) + texture(_MainTex, uv - step * 1.4)) * .24 +
        (texture(_MainTex, uv + step * 3.3) + texture(_MainTex, uv - step * 3.3)) * .1;
}

// Fewer samples, for weak cards.
vec4 roughly(vec2 way) {
    vec2 step = way * _Parameter.x * 1.6 / vec2(textureSize(_MainTex, 0));
    return (texture(_MainTex, uv) + texture(_MainTex, uv + step) + texture(_MainTex, uv - step)) / 3;
}

[pass]
over: screen

[fragment]
vec4 shade() {
    vec2 pixel = _Parameter.xy / vec2(textureSize(_MainTex, 0));
    return (texture(_MainTex, uv + pixel) + texture(_MainTex, uv - pixel) + texture(_MainTex, uv + pixel.xx) + texture(_MainTex, uv - pixel.xx)) / 4;
}

[pass]
over: screen

[fragment]
vec4 shade() { return along(vec2(0, 1)); }

[pass]
over: screen

[fragment]
vec4 shade() { return along(vec2(1, 0)); }

[pass]
over: screen

[fragment]
vec4 shade() { return roughly(vec2(0, 1)); }

[pass]
over: screen

[fragment]
vec4 shade() { return roughly(vec2(1, 0)); }
