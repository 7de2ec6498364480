// How much a pixel stands out. Where a picture ends, its edge counts too.
float strength(vec4 color) { return dot(color.rgb, vec3(.3, .59, .11)) + (color.a - 1) * .5; }

// Steps along edges are smoothed: the picture is read a little along the edge on both sides.
vec4 smoothed(sampler2D picture, vec2 at) {
    vec2 pixel = 1 / vec2(textureSize(picture, 0));
    vec4 middle = texture(picture, at);
    float a = strength(texture(picture, at + vec2(-.5, -.5) * pixel)), b = strength(texture(picture, at + vec2(.5, -.5) * pixel));
    float c = strength(texture(picture, at + vec2(-.5, .5) * pixel)), d = strength(texture(picture, at + vec2(.5, .5) * pixel));
    float m = strength(middle);
    float low = min(m, min(min(a, b), min(c, d))), high = max(m, max(max(a, b), max(c, d)));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float least = 1 / (min(abs(along.x), abs(along.y)) + max((a + b + c + d) * .03, .008));
    along = clamp(along * least, -6, 6) * pixel;
    vec4 near = (texture(picture, at + along * -.17) + texture(picture, at + along * .17)) / 2;
    vec4 far = near / 2 + (texture(picture, at - along * .5) + texture(picture, at + along * .5)) / 4;
    float f = strength(far);
    return high - low < max(high * .1, .04) ? middle : f < low || f > high ? near : far;
}
