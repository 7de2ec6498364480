// How much a pixel stands out. Where a picture ends, its edge counts too.
float strength(vec4 color) { return dot(color.rgb, vec3(.3, .59, .11)) + (color.a - 1) * .5; }

// Steps along edges are smoothed: where neighbours differ, the picture is read along the edge on both sides.
vec4 smoothed(sampler2D picture, vec2 uv) {
    ivec2 size = textureSize(picture, 0), last = size - 1;
    vec2 pixel = 1 / vec2(size);
    ivec2 at = ivec2(uv * vec2(size) + .01);
    vec4 middle = texture(picture, uv);
    float a = strength(texelFetch(picture, max(at - 1, 0), 0)), b = strength(texelFetch(picture, clamp(at + ivec2(1, -1), ivec2(0), last), 0));
    float c = strength(texelFetch(picture, clamp(at + ivec2(-1, 1), ivec2(0), last), 0)), d = strength(texelFetch(picture, min(at + 1, last), 0));
    float m = strength(middle);
    float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    along *= 1 / (min(abs(along.x), abs(along.y)) + max((a + b + c + d) * .03, .008));
    along = clamp(along, -4, 4) * pixel * .35;
    vec4 mixed = (texture(picture, uv - along) + texture(picture, uv + along)) / 2;
    return high - low < max(high * .1, .04) ? middle : mixed;
}
