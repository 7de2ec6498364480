name: Particles/Alpha
queue: 3000

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off
cull: None

[fragment]
uniform sampler2D _MainTex;

vec4 shade() {
    vec4 color = texture(_MainTex, uv.xy) * corner * _Color;
    return vec4(color.rgb, color.a * _Alpha);
}
