name: PP/SunShafts

[pass]
over: screen

[shared]
uniform sampler2D _MainTex;
uniform vec4 _BlurRadius4 = vec4(0, 0, 0, 0);
uniform vec4 _SunPosition = vec4(.5, .5, 0, 1); // in the picture; w: how far from there it still shines

[fragment]
// Away from the sun.
vec4 shade() {
    vec2 step = (_SunPosition.xy - uv) * _BlurRadius4.xy;
    vec4 sum = vec4(0);
    for (int i = 0; i < 6; i++)
        sum += texture(_MainTex, uv + step * i);
    return sum / 6;
}

[pass]
over: screen

[fragment]
uniform sampler2D _DepthTex;
uniform vec4 _SunThreshold = vec4(.87, .74, .65, 1);

// What shines: the sky around the sun, where nothing stands before it.
vec4 shade() {
    float isSky = step(.9999, texture(_DepthTex, uv).r);
    vec2 away = (_SunPosition.xy - uv) * vec2(1, .6);
    float near = clamp(_SunPosition.w - length(away), 0, 1);
    vec3 color = max(texture(_MainTex, uv).rgb - _SunThreshold.rgb, 0);
    vec2 rim = smoothstep(0, .08, .5 - abs(uv - .5)); // what reaches beyond the picture reads its rim: that would draw hard stripes
    return vec4(vec3(dot(color, vec3(1))) * near * isSky * rim.x * rim.y, 1);
}
