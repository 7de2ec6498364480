name: Standard/Specular
name: Vela/Specular Light
name: Legacy Shaders/Specular

[pass]

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _SpecColor = vec4(.5, .5, .5, 1);
uniform float _Shininess = .3;

vec4 shade() {
    vec3 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw).rgb * corner.rgb * _Color.rgb;
    vec3 n = faceNormal();
    return seen(toLight(color) * lightOn(n) + toLight(_SpecColor.rgb) * gleam(n, _Shininess) + _ShineValue, 1);
}
