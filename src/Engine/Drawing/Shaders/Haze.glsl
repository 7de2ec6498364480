// What the air between the eye and a place adds to its light, and as w the share of it that comes through.
vec4 hazeAt(vec3 place) {
    float far = distance(place, eye.xyz);
    float even = clamp((far - fogRange.x) * fogRange.y, 0, 1) * fogRange.z;
    float thickness = fogColor.w * far;
    float thick = (1 - 1 / (1 + thickness * (1 + thickness * .5))) * fogRange.w; // near 1 - exp(-thickness), for less
    float high = clamp((far - heightFog.x) * heightFog.y, 0, 1) * clamp((place.y - heightFog.z) * heightFog.w, 0, 1);
    float low = max(even, thick), clear = 1 - high;
    return vec4(fogColor.rgb * fogColor.rgb * (low * clear) + heightFogColor.rgb * heightFogColor.rgb * high, (1 - low) * clear);
}
