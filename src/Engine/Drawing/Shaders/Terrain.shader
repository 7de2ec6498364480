name: Standard/Terrain
name: Scene/Terrain
queue: 2005

[pass]
covers: much

[fragment]
#include GroundLayers
uniform sampler2D _BumpSplat0;
uniform sampler2D _BumpSplat1;
uniform sampler2D _BumpSplat2;
uniform sampler2D _BumpSplat3;
uniform float _Relief = 0;
uniform bool ENABLE_BAKE_COMBINE; // only its colours: for a picture of it

// Where a ground was turned, its relief turns with it.
vec2 slope(sampler2D relief, vec2 at, vec2 turn) {
    vec2 way = texture(relief, at).xy * 2 - 1;
    return ENABLEROTATION ? vec2(way.x * turn.y + way.y * turn.x, way.y * turn.y - way.x * turn.x) : way;
}

vec4 shade() {
    vec3 color = blended();
    if (ENABLE_BAKE_COMBINE) return vec4(color, 1);
    vec2 tilt = slope(_BumpSplat0, at0, _Rotation01.xy) * share.r + slope(_BumpSplat1, at1, _Rotation01.zw) * share.g +
                slope(_BumpSplat2, at2, _Rotation23.xy) * share.b + slope(_BumpSplat3, at3, _Rotation23.zw) * share.a;
    vec3 n = normalize(groundNormal() + (aside * tilt.x + onwards * tilt.y) * _Relief);
    return seen(toLight(color * corner.rgb * _Color.rgb) * lightOn(n), 1);
}
