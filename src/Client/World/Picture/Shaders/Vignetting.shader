name: Vela/Effect/Vignetting

[pass]
over: screen

[fragment]
uniform sampler2D _MainTex;
uniform float _Intensity = 3;
uniform float _Blur = .2;

vec4 shade() {
    vec2 away = (uv - .5) * 2, pixel = 3 / vec2(textureSize(_MainTex, 0));
    float far = dot(away, away) / 2;
    vec3 blurred = (texture(_MainTex, uv + pixel).rgb + texture(_MainTex, uv - pixel).rgb + texture(_MainTex, uv + pixel * vec2(1, -1)).rgb + texture(_MainTex, uv + pixel * vec2(-1, 1)).rgb) / 4;
    return vec4(mix(texture(_MainTex, uv).rgb, blurred, clamp(far * far * _Blur * 5, 0, 1)) * (1 - clamp(far * far * _Intensity * .2, 0, 1)), 1);
}
