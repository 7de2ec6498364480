name: Standard/Diffuse
name: Vela/Diffuse
name: Standard
name: Legacy Shaders/Diffuse

[pass]
covers: much

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform vec4 _EmissionColor = vec4(0, 0, 0, 1);

vec4 shade() {
    vec3 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw).rgb * corner.rgb * _Color.rgb;
    float shine = min(_ShineValue, 1); // brighter, and still itself
    return seen((toLight(color) * lightOn(faceNormal()) + toLight(_EmissionColor.rgb)) * (1 + .5 * shine) + .05 * shine, 1);
}
