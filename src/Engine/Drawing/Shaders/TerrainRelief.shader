name: Vela/Terrain-Splats-Bump-Texture

[pass]
cull: None

[fragment]
// The reliefs of all grounds as one, blended as the control picture says.
uniform sampler2D _Control;
uniform vec4 _Control_ST;
uniform sampler2D _Splat0;
uniform sampler2D _Splat1;
uniform sampler2D _Splat2;
uniform sampler2D _Splat3;
uniform vec4 _Splat0_ST;
uniform vec4 _Splat1_ST;
uniform vec4 _Splat2_ST;
uniform vec4 _Splat3_ST;

vec3 relief(sampler2D picture, vec4 place) { return texture(picture, uv.xy * place.xy + place.zw).rgb * 2 - 1; }

vec4 shade() {
    vec4 share = texture(_Control, uv.xy * _Control_ST.xy + _Control_ST.zw);
    vec3 n = relief(_Splat0, _Splat0_ST) * share.r + relief(_Splat1, _Splat1_ST) * share.g + relief(_Splat2, _Splat2_ST) * share.b + relief(_Splat3, _Splat3_ST) * share.a;
    return vec4(normalize(n + vec3(0, 0, .001)) * .5 + .5, 1);
}
