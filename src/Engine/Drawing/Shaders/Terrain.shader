name: Standard/Terrain
name: Scene/Terrain

[pass]

[fragment]
// The control picture says how much of each of the four grounds lies at a place.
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
uniform bool ENABLEROTATION;
uniform vec4 _Rotation01 = vec4(0, 1, 0, 1); // sine and cosine of the turn of grounds 0 and 1
uniform vec4 _Rotation23 = vec4(0, 1, 0, 1);

vec3 ground(sampler2D picture, vec4 place, vec2 turn) {
    vec2 at = uv.xy * place.xy + place.zw;
    if (ENABLEROTATION)
        at = vec2(at.x * turn.y - at.y * turn.x, at.x * turn.x + at.y * turn.y);
    return texture(picture, at).rgb;
}

vec4 shade() {
    vec4 share = texture(_Control, uv.xy * _Control_ST.xy + _Control_ST.zw);
    share /= max(dot(share, vec4(1)), .001);
    vec3 color = ground(_Splat0, _Splat0_ST, _Rotation01.xy) * share.r;
    if (share.g > .004) color += ground(_Splat1, _Splat1_ST, _Rotation01.zw) * share.g;
    if (share.b > .004) color += ground(_Splat2, _Splat2_ST, _Rotation23.xy) * share.b;
    if (share.a > .004) color += ground(_Splat3, _Splat3_ST, _Rotation23.zw) * share.a;
    return seen(toLight(color * corner.rgb * _Color.rgb) * lightOn(faceNormal()), 1);
}
