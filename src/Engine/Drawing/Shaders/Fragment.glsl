in vec3 world;
in vec3 normal;
in vec4 corner;
in vec4 uv;
#if HAZE
in vec4 haze;
#endif
flat in vec4 objectColor;
flat in vec4 objectValues;
out vec4 result;

#define _Color objectColor
#define _ShineValue objectValues.x
#define _Amount objectValues.y
#define _Alpha objectValues.z
#define _Cutoff objectValues.w

#if SHADOWS
uniform sampler2DShadow shadowMap;
#endif
#if LIGHTMAP
uniform sampler2D lightmap;
#elif !PARTICLES
in vec3 around;
#endif
uniform bool _FOG_DISABLE_ON;
uniform bool CHEAP_LIGHTING; // nothing that moves casts shadows on it: it gets a program without them

// Meshes without normals have flat faces.
vec3 faceNormal() {
    vec3 n = normal;
    if (dot(n, n) < .01)
        n = cross(dFdx(world), dFdy(world));
    n = normalize(n);
    return dot(n, eye.xyz - world) < 0 ? -n : n;
}

// Meadows are round, rocks have edges.
vec3 groundNormal() {
    vec3 face = normalize(cross(dFdx(world), dFdy(world)));
    if (face.y < 0) face = -face;
    if (dot(normal, normal) < .01) return face;
    vec3 n = normalize(normal);
    return normalize(mix(n, face, smoothstep(.06, .25, 1 - n.y)));
}

// Two ways along the ground, at right angles, and how far a place lies along them. Pictures that lie on it from above would be
// drawn out where it is steep: there each face has its own way up.
vec3 aside = vec3(1, 0, 0), onwards = vec3(0, 0, 1);
bool isSteep = false;

vec2 alongGround() {
    vec3 face = normalize(cross(dFdx(world), dFdy(world)));
    if (face.y < 0) face = -face;
    isSteep = face.y < .8;
    if (isSteep) {
        aside = normalize(vec3(face.z, 0, -face.x));
        onwards = cross(aside, face);
    }
    return vec2(dot(world, aside), dot(world, onwards));
}

// How much of lamps, sky and sun reaches the place, as it was baked.
vec3 baked() {
#if LIGHTMAP
    return mix(vec3(0, 1, 1), texture(lightmap, uv.zw).rgb, lampLight.w);
#elif PARTICLES
    return vec3(0, 1, 1);
#else
    return around;
#endif
}

// How much of the sun gets past all that moves.
float unshadowed() {
#if SHADOWS
    vec3 at = (toShadow * vec4(world, 1)).xyz;
    vec2 edge = abs(at.xy * 2 - 1);
    float inside = clamp((1 - max(edge.x, edge.y)) * 8, 0, 1) * sunDirection.w;
    float step = lightmapScale.z;
    float lit = texture(shadowMap, at + vec3(-step, -step * .4, 0)) + texture(shadowMap, at + vec3(step * .4, step, 0));
    return 1 - (1 - lit / 2) * inside;
#else
    return 1.0;
#endif
}

float sunlit() { return min(baked().b, unshadowed()); }

vec3 ambient(vec3 n) {
    return n.y > 0 ? mix(sideLight.rgb, skyLight.rgb, n.y) : mix(sideLight.rgb, groundLight.rgb, -n.y);
}

const float brightestLamp = 2; // where the picture is fully red

// All light that falls on a face.
vec3 lightOn(vec3 n) {
#if LIGHTMAP
    vec3 share = texture(lightmap, uv.zw).rgb; // read once: a software renderer does both sides of an "if"
#else
    vec3 share = baked();
#endif
    vec3 light = ambient(n) * share.g + lampLight.rgb * (share.r * share.r * brightestLamp) + sunColor.rgb * (max(dot(n, sunDirection.xyz), 0) * min(share.b, unshadowed()));
#if LIGHTMAP
    light = mix(toLight(share) * lightmapScale.x + lightmapScale.y, light, lampLight.w);
#endif
    return light;
}

// The sun's reflection on a surface that is dull at 0 and polished at 1.
vec3 gleam(vec3 n, float polish) {
    vec3 middle = normalize(normalize(eye.xyz - world) + sunDirection.xyz);
    float power = exp2(2 + polish * 8);
    return sunColor.rgb * pow(max(dot(n, middle), 0), power) * (.2 + polish) * sunlit();
}

vec3 fogged(vec3 light) {
#if !HAZE
    vec4 haze = hazeAt(world);
#endif
    return light * haze.w + haze.rgb;
}

float ofFight = 0; // 1 for what must be seen in a fight

// Around a fight the world is a little greyer, and what is bright there is darker.
vec3 receding(vec3 light) {
    float back = smoothstep(1.5, 4, followed.w) * (1 - ofFight), bright = dot(light, vec3(.3, .59, .11));
    return mix(light, vec3(bright), .12 * back) * (1 - .25 * back * smoothstep(.02, .4, bright));
}

// What a surface finally shows of the light that leaves it.
vec4 seen(vec3 light, float alpha) {
    light = receding(light);
    return vec4(toColor(_FOG_DISABLE_ON ? light : fogged(light)), alpha);
}
