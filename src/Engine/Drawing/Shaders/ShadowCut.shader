name: Shadow/Cut

[pass]
cull: None

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;

vec4 shade() {
    if (texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw).a < _Cutoff) discard;
    return vec4(1);
}
