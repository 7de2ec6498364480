name: Standard/Compose

[pass]
over: screen

[fragment]
uniform sampler2D _MainTex;
uniform float _Vignette = .15;
uniform float _Contrast = .05;

#include Smooth

vec4 shade() {
    vec3 color = smoothed(_MainTex, uv).rgb;
    color = mix(color, color * color * (3 - 2 * color), _Contrast * 4);
    vec2 away = (uv - .5) * 1.3;
    return vec4(color * (1 - _Vignette * dot(away, away)), 1);
}
