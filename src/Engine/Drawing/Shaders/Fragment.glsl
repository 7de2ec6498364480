in vec3 world;
in vec3 normal;
in vec4 corner;
in vec4 uv;
flat in vec4 objectColor;
flat in vec4 objectValues;
out vec4 result;

#define _Color objectColor
#define _ShineValue objectValues.x
#define _Amount objectValues.y
#define _Alpha objectValues.z
#define _Cutoff objectValues.w

uniform sampler2DShadow shadowMap;
uniform sampler2D lightmap;
uniform float hasLightmap;
uniform float takesShadows;

// Meshes without normals have flat faces.
vec3 faceNormal() {
    vec3 n = normal;
    if (dot(n, n) < .01)
        n = cross(dFdx(world), dFdy(world));
    n = normalize(n);
    return dot(n, eye.xyz - world) < 0 ? -n : n;
}

float sunlit() {
    if (sunDirection.w * takesShadows == 0.0) return 1.0;
    vec3 at = (toShadow * vec4(world, 1)).xyz;
    vec2 edge = abs(at.xy * 2 - 1);
    float inside = clamp((1 - max(edge.x, edge.y)) * 8, 0, 1);
    if (inside == 0.0 || at.z > 1.0) return 1.0;
    float step = lightmapScale.z;
    float lit = texture(shadowMap, at + vec3(-step, -step * .4, 0)) + texture(shadowMap, at + vec3(step * .4, -step, 0))
              + texture(shadowMap, at + vec3(-step * .4, step, 0)) + texture(shadowMap, at + vec3(step, step * .4, 0));
    return 1 - (1 - lit / 4) * inside * sunDirection.w;
}

vec3 ambient(vec3 n) {
    return n.y > 0 ? mix(sideLight.rgb, skyLight.rgb, n.y) : mix(sideLight.rgb, groundLight.rgb, -n.y);
}

// All light that falls on a face.
vec3 lightOn(vec3 n) {
    float sun = max(dot(n, sunDirection.xyz), 0) * sunlit();
    if (hasLightmap > 0)
        return toLight(texture(lightmap, uv.zw).rgb) * lightmapScale.x + lightmapScale.y;
    return ambient(n) + sunColor.rgb * sun;
}

vec3 fogged(vec3 light) {
    float far = distance(world, eye.xyz);
    float even = clamp((far - fogRange.x) * fogRange.y, 0, 1) * fogRange.z;
    float thick = (1 - exp(-fogColor.w * far)) * fogRange.w;
    float high = clamp((far - heightFog.x) * heightFog.y, 0, 1) * clamp((world.y - heightFog.z) * heightFog.w, 0, 1);
    return mix(mix(light, toLight(fogColor.rgb), max(even, thick)), toLight(heightFogColor.rgb), high);
}
