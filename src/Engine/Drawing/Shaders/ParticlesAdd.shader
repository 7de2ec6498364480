name: Particles/Add
queue: 3000

[pass]
blend: SourceAlpha One
depth write: off
cull: None

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;

vec4 shade() {
    vec4 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw) * corner * _Color;
    return vec4(color.rgb, color.a * _Alpha);
}
