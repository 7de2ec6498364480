layout(location = 0) in vec3 meshPosition;
layout(location = 1) in vec3 meshNormal;
layout(location = 2) in vec4 meshTangent;
layout(location = 3) in vec4 meshColor;
layout(location = 4) in vec2 meshUv;
layout(location = 5) in vec2 meshUv2;
layout(location = 6) in vec2 meshUv3;
layout(location = 7) in vec4 meshBones;
layout(location = 8) in vec4 meshShares;

uniform samplerBuffer objects; // see ObjectRecord
uniform samplerBuffer bones;   // three rows for each bone
uniform int firstObject;

out vec3 world;
out vec3 normal;
out vec4 corner; // colour of the vertex
out vec4 uv;     // texture, lightmap
#if !LIGHTMAP && !PARTICLES
uniform sampler2D aroundMap;
out vec3 around; // baked light of the ground there
#endif
#if HAZE
out vec4 haze;
#endif
flat out vec4 objectColor;
flat out vec4 objectValues; // shine, amount, alpha, cut-off

struct Vertex {
    vec3 position; // in the world
    vec3 normal;
    vec4 tangent;
    vec4 color;
    vec2 uv;
    vec2 uv2;
    vec2 uv3;
};
