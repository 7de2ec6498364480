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

// Steps along edges are smoothed: the picture is read a little along the edge on both sides.
vec3 smoothed() {
    vec2 pixel = 1 / vec2(textureSize(_MainTex, 0));
    vec3 middle = texture(_MainTex, uv).rgb;
    float a = brightness(texture(_MainTex, uv + vec2(-.5, -.5) * pixel).rgb), b = brightness(texture(_MainTex, uv + vec2(.5, -.5) * pixel).rgb);
    float c = brightness(texture(_MainTex, uv + vec2(-.5, .5) * pixel).rgb), d = brightness(texture(_MainTex, uv + vec2(.5, .5) * pixel).rgb);
    float m = brightness(middle);
    float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float least = 1 / (min(abs(along.x), abs(along.y)) + max((a + b + c + d) * .03, .008));
    along = clamp(along * least, -6, 6) * pixel;
    vec3 near = (texture(_MainTex, uv + along * -.17).rgb + texture(_MainTex, uv + along * .17).rgb) / 2;
    vec3 far = near / 2 + (texture(_MainTex, uv - along * .5).rgb + texture(_MainTex, uv + along * .5).rgb) / 4;
    float f = brightness(far);
    return high - low < max(high * .1, .04) ? middle : f < low || f > high ? near : far;
}

vec4 shade() {
    vec3 color = smoothed();
    color = mix(color, color * color * (3 - 2 * color), _Contrast * 4);
    vec2 away = (uv - .5) * 1.3;
    return vec4(color * (1 - _Vignette * dot(away, away)), 1);
}
