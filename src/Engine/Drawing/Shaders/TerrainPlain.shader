name: Scene/TerrainPlain
queue: 2005

[pass]
covers: much

[fragment]
// Ground close by at the lowest quality.
#include PlainGround

vec4 shade() { return seen(toLight(plainGround() * corner.rgb * _Color.rgb) * lightOn(groundNormal()), 1); }
