name: Vela/Effect/Distortion

[pass]
over: screen

[fragment]
uniform sampler2D _MainTex;
uniform float _Scale = 1;   // the smaller, the wider the ring of the wave
uniform float _Density = 0; // how far it bends the image

vec4 shade() {
    vec2 away = uv - .5, size = vec2(textureSize(_MainTex, 0));
    float far = length(away * vec2(size.x / size.y, 1)) * _Scale * 2;
    float wave = smoothstep(.3, .6, far) * (1 - smoothstep(.6, 1, far));
    return texture(_MainTex, uv - away * wave * _Density);
}
