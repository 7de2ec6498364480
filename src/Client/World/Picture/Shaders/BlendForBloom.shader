name: Vela/Effect/BlendForBloom

[shared]
uniform sampler2D _MainTex;
uniform sampler2D _ColorBuffer;
uniform float _Intensity = 1;

vec4 smaller() {
    vec2 pixel = .5 / vec2(textureSize(_MainTex, 0));
    return (texture(_MainTex, uv + pixel) + texture(_MainTex, uv - pixel) + texture(_MainTex, uv + pixel * vec2(1, -1)) + texture(_MainTex, uv + pixel * vec2(-1, 1))) / 4;
}

[pass]
over: screen

[fragment]
// The glow over the image: neither gets darker, and nothing goes beyond white.
vec4 shade() { return vec4(1 - (1 - texture(_ColorBuffer, uv).rgb) * (1 - clamp(texture(_MainTex, uv).rgb * _Intensity, 0, 1)), 1); }

[pass]
over: screen

[fragment]
vec4 shade() { return vec4(texture(_ColorBuffer, uv).rgb + texture(_MainTex, uv).rgb * _Intensity, 1); }

[pass]
over: screen

[fragment]
vec4 shade() { return smaller(); }

[pass]
over: screen

[fragment]
vec4 shade() { return texture(_MainTex, uv) * texture(_ColorBuffer, uv); }

[pass]
over: screen

[fragment]
vec4 shade() { return texture(_MainTex, uv); }

[pass]
over: screen

[fragment]
vec4 shade() { return texture(_MainTex, uv); }

[pass]
over: screen

[fragment]
vec4 shade() { return smaller(); }

[pass]
over: screen
blend: Zero SourceColor

[fragment]
vec4 shade() { return texture(_ColorBuffer, uv); }

[pass]
over: screen

[fragment]
vec4 shade() { return texture(_MainTex, uv); }

[pass]
over: screen
blend: One One

[fragment]
vec4 shade() { return texture(_MainTex, uv) * _Intensity; }

[pass]
over: screen
blend: One OneMinusSourceColor

[fragment]
vec4 shade() { return texture(_MainTex, uv) * .5; }
