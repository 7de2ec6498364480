name: Standard/Diffuse
name: Standard
name: Legacy Shaders/Diffuse

[pass]

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _EmissionColor = vec4(0, 0, 0, 1);
uniform bool _FOG_DISABLE_ON;

vec4 shade() {
    vec3 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw).rgb * corner.rgb * _Color.rgb;
    vec3 light = toLight(color) * lightOn(faceNormal()) + toLight(_EmissionColor.rgb) + _ShineValue;
    return vec4(toColor(_FOG_DISABLE_ON ? light : fogged(light)), 1);
}
