// All grounds in one picture, which is soft from close by. A second one, around the middle of its range, makes it lighter and
// darker: red for blades of grass, green for stones on bare ground, blue for rock.
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST;
uniform sampler2D _DetailTex;

const float detailSide = 6.4, rockSide = 21; // metres that its picture covers
const float softer = 2.5;     // where the ground is steep, the first one is drawn out: less of that is seen

vec3 lightened(vec3 color, vec3 detail) {
    return color * (mix(detail.g, detail.r, clamp((color.g - color.r) * 16, 0, 1)) * 2);
}

vec3 plainGround() {
    vec2 along = alongGround();
    vec3 detail = texture(_DetailTex, along / (isSteep ? rockSide : detailSide)).rgb;
    vec3 color = texture(_MainTex, uv.xy * _MainTex_ST.xy + _MainTex_ST.zw, isSteep ? softer : 0.0).rgb;
    return isSteep ? color * (detail.b * 2) : lightened(color, detail);
}
