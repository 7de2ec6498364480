name: Scene/TerrainFlat
queue: 2005

[pass]
covers: much

[fragment]
// Without relief: half the pictures to read.
#include GroundLayers
uniform bool ENABLE_BAKE_COMBINE; // only its colours: for a picture of it

vec4 shade() {
    vec3 color = blended();
    if (ENABLE_BAKE_COMBINE) return vec4(color, 1);
    return seen(toLight(color * corner.rgb * _Color.rgb) * lightOn(groundNormal()), 1);
}
