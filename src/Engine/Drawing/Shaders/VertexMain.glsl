void main() {
    int at = (firstObject + gl_InstanceID) * 6;
    vec4 row0 = texelFetch(objects, at), row1 = texelFetch(objects, at + 1), row2 = texelFetch(objects, at + 2);
    vec4 place = texelFetch(objects, at + 5); // of the lightmap, or of the first bone
    objectColor = texelFetch(objects, at + 3);
    objectValues = texelFetch(objects, at + 4);

    Vertex v = Vertex(vec3(0), vec3(0), meshTangent, meshColor, meshUv, meshUv2, meshUv3);
#if PARTICLES
    // row0: place and size; row1: turn, or way and stretch; row2: the part of the texture
    float size = row0.w;
    float far = lens.z > 0 ? 1 : dot(row0.xyz - eye.xyz, eyeForward.xyz);
    size = min(size, place.x * 2 * lens.y * max(far, 0));
    vec3 right = eyeRight.xyz, up = eyeUp.xyz;
    vec2 side = meshPosition.xy * size;
    if (row1.w > 0) {
        vec3 toEye = normalize(eye.xyz - row0.xyz);
        float speed = length(row1.xyz);
        up = speed > .001 ? row1.xyz / speed : up;
        right = normalize(cross(up, toEye) + vec3(1e-5, 0, 0));
        side.y *= max(speed * row1.w, 1);
    } else {
        if (row1.w < 0) { right = vec3(1, 0, 0); up = vec3(0, 0, 1); }
        side = vec2(side.x * row1.y - side.y * row1.x, side.x * row1.x + side.y * row1.y);
    }
    v.position = row0.xyz + right * side.x + up * side.y;
    v.uv = row2.xy + meshUv * row2.zw;
#else
#if SKINNED
    int first = int(place.x);
    row0 = row1 = row2 = vec4(0);
    for (int i = 0; i < 4; i++) {
        if (meshShares[i] == 0.0) continue;
        int bone = (first + int(meshBones[i])) * 3;
        row0 += texelFetch(bones, bone) * meshShares[i];
        row1 += texelFetch(bones, bone + 1) * meshShares[i];
        row2 += texelFetch(bones, bone + 2) * meshShares[i];
    }
    place = vec4(0);
#endif
    vec4 p = vec4(meshPosition, 1);
    v.position = vec3(dot(row0, p), dot(row1, p), dot(row2, p));
    v.normal = vec3(dot(row0.xyz, meshNormal), dot(row1.xyz, meshNormal), dot(row2.xyz, meshNormal));
#endif
#if MOVES
    move(v);
#endif
    world = v.position;
    normal = v.normal;
    corner = v.color;
    uv = vec4(v.uv, v.uv2 * place.xy + place.zw);
#if !LIGHTMAP && !PARTICLES
    vec2 below = world.xz * aroundPlace.xy + aroundPlace.zw;
    bool isThere = aroundPlace.x > 0 && below == clamp(below, 0, 1);
    around = isThere ? textureLod(aroundMap, below, 1).rgb : vec3(0, 1, 1);
#endif
#if HAZE
    haze = hazeAt(world);
#endif
    gl_Position = toClip * vec4(world, 1);
    bring();
}
