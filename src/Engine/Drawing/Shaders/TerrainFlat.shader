name: Scene/TerrainFlat
queue: 2005

[pass]

[fragment]
// Without relief: half the pictures to read.
#include GroundLayers

vec4 shade() {
    return seen(toLight(blended() * corner.rgb * _Color.rgb) * lightOn(faceNormal()), 1);
}
