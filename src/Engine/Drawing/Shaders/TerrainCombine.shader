name: Scene/TerrainCombine
queue: 2006

[pass]
covers: much

[fragment]
#include PlainGround
uniform vec4 _TileCenterPos = vec4(0, 0, 0, 0); // around there all ground is drawn in full; w: how far to each side, but for the last part
uniform bool CUT_OUT;

const float UNDER = 0.65; // it reaches below the full ground, whose rim is no straight line

vec4 shade() {
    vec2 away = abs(world.xz - _TileCenterPos.xz);
    if (CUT_OUT && max(away.x, away.y) < _TileCenterPos.w * (1.5 / 1.4) - UNDER) discard;
    return seen(toLight(plainGround() * corner.rgb * _Color.rgb) * lightOn(groundNormal()), 1);
}
