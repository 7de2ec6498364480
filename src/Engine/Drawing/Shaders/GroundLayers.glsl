// The control picture says how much of each of the four grounds lies at a place. Where two meet, what stands higher in its
// picture comes out on top: grass grows into the path, and stones lie on the sand.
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

vec2 turned(vec4 place, vec2 turn) {
    vec2 at = uv.xy * place.xy + place.zw;
    return ENABLEROTATION ? vec2(at.x * turn.y - at.y * turn.x, at.x * turn.x + at.y * turn.y) : at;
}

const float tile = 32; // metres that the repeats of a picture are counted for
const float meeting = .3; // how far the heights of two grounds reach into each other

// Where each ground's picture is read, and how much of it comes out on top.
vec2 at0, at1, at2, at3;
vec4 share;

vec3 blended() {
    share = texture(_Control, uv.xy * _Control_ST.xy + _Control_ST.zw);
    at0 = turned(_Splat0_ST, _Rotation01.xy);
    at1 = turned(_Splat1_ST, _Rotation01.zw);
    at2 = turned(_Splat2_ST, _Rotation23.xy);
    vec2 along = alongGround();
    at3 = isSteep ? along * _Splat3_ST.xy / tile : turned(_Splat3_ST, _Rotation23.zw); // that of rock
    vec4 ground0 = texture(_Splat0, at0), ground1 = texture(_Splat1, at1), ground2 = texture(_Splat2, at2), ground3 = texture(_Splat3, at3);
    vec4 high = share * 1.6 + vec4(ground0.a, ground1.a, ground2.a, ground3.a) * min(share * 8, 1);
    share = max(high - (max(max(high.r, high.g), max(high.b, high.a)) - meeting), 0);
    share /= dot(share, vec4(1));
    return ground0.rgb * share.r + ground1.rgb * share.g + ground2.rgb * share.b + ground3.rgb * share.a;
}
