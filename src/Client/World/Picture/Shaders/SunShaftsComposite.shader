name: Vela/Effect/SunShaftsComposite

[shared]
uniform sampler2D _MainTex;
uniform sampler2D _ColorBuffer;
uniform vec4 _SunColor = vec4(0, 0, 0, 0);
uniform vec4 _BlurRadius4 = vec4(0, 0, 0, 0);
uniform vec4 _SunPosition = vec4(.5, .5, 0, 1); // in the picture; w: how far from there it still shines
uniform vec4 _SunThreshold = vec4(.87, .74, .65, 1);

float shine(float isSky) {
    float near = clamp(_SunPosition.w - length((_SunPosition.xy - uv) * vec2(1, .6)), 0, 1);
    return dot(max(texture(_MainTex, uv).rgb - _SunThreshold.rgb, 0), vec3(1)) * near * isSky;
}

vec3 rays() { return clamp(texture(_ColorBuffer, uv).rgb * _SunColor.rgb, 0, 1); }

[pass]
over: screen

[fragment]
vec4 shade() {
    vec4 color = texture(_MainTex, uv);
    return vec4(color.rgb + rays() * (1 - color.rgb), color.a);
}

[pass]
over: screen

[fragment]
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
uniform sampler2D _CameraDepthTexture;

vec4 shade() { return vec4(vec3(shine(step(.9999, texture(_CameraDepthTexture, uv).r))), 1); }

[pass]
over: screen

[fragment]
uniform sampler2D _Skybox;

// It is the sky where the image looks like it.
vec4 shade() {
    vec3 other = abs(texture(_MainTex, uv).rgb - texture(_Skybox, uv).rgb);
    return vec4(vec3(shine(step(dot(other, vec3(1)), .2))), 1);
}

[pass]
over: screen

[fragment]
vec4 shade() {
    vec4 color = texture(_MainTex, uv);
    return vec4(color.rgb + rays(), color.a);
}
