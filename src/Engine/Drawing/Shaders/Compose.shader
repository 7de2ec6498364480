name: Standard/Compose
name: PP/Compose

[pass]
over: screen
depth: Always
depth write: off
cull: None

[fragment]
uniform sampler2D _MainTex;
uniform float _Vignette = .15;
uniform float _Contrast = .05;

float brightness(vec3 color) { return dot(color, vec3(.3, .59, .11)); }

// Steps along edges are smoothed: where neighbours differ, the picture is read along the edge on both sides.
vec3 smoothed() {
    ivec2 size = textureSize(_MainTex, 0), last = size - 1;
    vec2 pixel = 1 / vec2(size);
    ivec2 at = ivec2(uv * vec2(size));
    vec3 middle = texture(_MainTex, uv).rgb;
    float a = brightness(texelFetch(_MainTex, max(at - 1, 0), 0).rgb), b = brightness(texelFetch(_MainTex, clamp(at + ivec2(1, -1), ivec2(0), last), 0).rgb);
    float c = brightness(texelFetch(_MainTex, clamp(at + ivec2(-1, 1), ivec2(0), last), 0).rgb), d = brightness(texelFetch(_MainTex, min(at + 1, last), 0).rgb);
    float m = brightness(middle);
    float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    along *= 1 / (min(abs(along.x), abs(along.y)) + max((a + b + c + d) * .03, .008));
    along = clamp(along, -4, 4) * pixel * .35;
    vec3 mixed = (texture(_MainTex, uv - along).rgb + texture(_MainTex, uv + along).rgb) / 2;
    return high - low < max(high * .1, .04) ? middle : mixed;
}

vec4 shade() {
    vec3 color = smoothed();
    color = mix(color, color * color * (3 - 2 * color), _Contrast * 4);
    vec2 away = (uv - .5) * 1.3;
    return vec4(color * (1 - _Vignette * dot(away, away)), 1);
}
