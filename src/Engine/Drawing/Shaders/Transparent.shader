name: Standard/Transparent
name: Legacy Shaders/Transparent/Diffuse
name: Vela/Transparent/Diffuse
queue: 3000

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off

[fragment]
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;

vec4 shade() {
    vec4 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw) * corner * _Color;
    vec3 n = faceNormal();
    float facing = dot(n, normalize(eye.xyz - world));
    float soft = max(mix(1, facing * facing, _Amount), 0); // a flame has no edge: it gets thinner towards it, and above 1 ends before it
    return seen(toLight(color.rgb) * lightOn(n) + _ShineValue, color.a * _Alpha * soft);
}
