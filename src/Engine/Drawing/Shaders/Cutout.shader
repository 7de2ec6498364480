name: Standard/Cutout
name: Vela/Transparent/Cutout/Diffuse
queue: 2450
shadow: Shadow/Cut

[pass]
cull: None

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;

vec4 shade() {
    vec4 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw) * corner * _Color;
    if (color.a < _Cutoff) discard;
    return seen(toLight(color.rgb) * lightOn(faceNormal()), 1);
}
