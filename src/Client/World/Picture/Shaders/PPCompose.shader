name: PP/Compose

[pass]
over: screen

[fragment]
uniform sampler2D _MainTex;

uniform bool _ENABLE_GLOW;
uniform sampler2D _GlowTex;

uniform bool _ENABLE_BOKEH;
uniform sampler2D _BokehTex; // how far out of focus as alpha

uniform bool _ENABLE_SUNSHAFTS_SCREEN;
uniform bool _ENABLE_SUNSHAFTS_ADD;
uniform sampler2D _SunShaftsTex;
uniform vec4 _SunColor = vec4(0, 0, 0, 0);

uniform bool _ENABLE_COLOR_ADJUST;
uniform vec4 _BaseColor = vec4(1, 1, 1, 1);
uniform vec4 _ColorAdjustParam = vec4(1, 0, 1, 1); // strength of colours, split of light and shade, contrast, brightness

uniform bool _ENABLE_TOPGRADUAL;
uniform vec4 _GradualColor = vec4(0, 0, 0, 0);
uniform float _GradualStart = 1;
uniform float _GradualEnd = 0;
uniform float _GradualExp = 3;
uniform vec4 _ViewDirection = vec4(0, 0, 1, 0);

uniform bool _ENABLE_VIGNETTING;
uniform vec4 _VignettingParam = vec4(3, 0, 1, 1); // how suddenly, how much, how wide across and upwards

uniform float _Sharpness = 0; // for a picture that is made larger

// Steps along edges are smoothed: where neighbours differ, the picture is read along the edge on both sides. Green stands for brightness.
vec3 smoothed() {
    ivec2 size = textureSize(_MainTex, 0), at = clamp(ivec2(uv * vec2(size) + .01), ivec2(1), size - 2);
    float a = texelFetch(_MainTex, at - 1, 0).g, b = texelFetch(_MainTex, at + ivec2(1, -1), 0).g;
    float c = texelFetch(_MainTex, at + ivec2(-1, 1), 0).g, d = texelFetch(_MainTex, at + 1, 0).g;
    float low = min(min(a, b), min(c, d)), high = max(max(a, b), max(c, d)), all = a + b + c + d;
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    along *= 1 / (min(abs(along.x), abs(along.y)) + max(all * .03, .008));
    along = high - low < max(high * .1, .04) ? vec2(0) : clamp(along, -4, 4) * .35 / vec2(size);
    vec3 color = (texture(_MainTex, uv - along).rgb + texture(_MainTex, uv + along).rgb) / 2;
    return color + (color.g - all / 4) * _Sharpness;
}

vec4 shade() {
    vec3 color = smoothed();
    if (_ENABLE_GLOW) {
        vec3 glow = texture(_GlowTex, uv).rgb;
        color += glow - glow * color * .5;
    }
    if (_ENABLE_BOKEH) {
        vec4 blurred = texture(_BokehTex, uv);
        color = mix(color, blurred.rgb, blurred.a);
    }
    if (_ENABLE_SUNSHAFTS_SCREEN || _ENABLE_SUNSHAFTS_ADD) {
        vec3 rays = clamp(texture(_SunShaftsTex, uv).rgb * _SunColor.rgb, 0, 1);
        color += _ENABLE_SUNSHAFTS_ADD ? rays : rays * (1 - color);
    }
    if (_ENABLE_COLOR_ADJUST) {
        float light = dot(color, vec3(.3, .59, .11)), curve = _ColorAdjustParam.z - 1;
        // Light takes on the tint, and shade its opposite as far as they are split.
        float shade = max(1 - light * 1.7, 0) * _ColorAdjustParam.y * 2, grey = dot(_BaseColor.rgb, vec3(1.0 / 3));
        vec3 tint = _BaseColor.rgb * (_ColorAdjustParam.w - shade * _ColorAdjustParam.w) + grey * shade * _ColorAdjustParam.w;
        float strength = max(_ColorAdjustParam.x, smoothstep(.42, .7, color.r - color.b) * min(_ColorAdjustParam.x * 4, 1)); // what warns in red does so among grey, too
        color = (color * strength + light * (1 - strength)) * tint;
        // What becomes brighter than white nears it slowly: white fur keeps its folds.
        float room = clamp(_ColorAdjustParam.w - .7, .3, .6);
        vec3 over = clamp((color - .7) / room, 0, 1);
        color = min(color, .7) + over * (room - over * (room - .3));
        color *= (1 - curve) + color * (3 * curve - color * (2 * curve));
    }
    if (_ENABLE_TOPGRADUAL) {
        // Who looks down sees less of the sky's light.
        float high = max((uv.y - _GradualEnd) / (_GradualStart - _GradualEnd), 0), curve = (_GradualExp - 1) * .5;
        vec3 added = _GradualColor.rgb * (high * (1 - curve + high * high * curve) * (_GradualColor.a + _GradualColor.a * _ViewDirection.y));
        color += added - added * color;
    }
    if (_ENABLE_VIGNETTING) {
        vec2 away = (uv - .5) * (1.42 / _VignettingParam.zw);
        float far = dot(away, away), curve = _VignettingParam.x * .5 - 1;
        color *= 1 - far * (_VignettingParam.y * (1 - curve) + far * (_VignettingParam.y * curve));
    }
    return vec4(color, 1);
}
