// All colours here are multiplied by their alpha.
in vec4 paint;
in vec4 uvs;
flat in vec2 pageAndLook;
in vec2 place; // in the rectangle, from 0 to 1
out vec4 result;

#if PAGES
uniform sampler2DArray pages;
vec4 texel(vec2 at) { return texture(pages, vec3(at, pageAndLook.x)); }
#else
uniform sampler2D picture;
uniform bool pictureIsMultiplied;
vec4 texel(vec2 at) {
    vec4 c = texture(picture, at);
    return pictureIsMultiplied ? c : vec4(c.rgb * c.a, c.a);
}
#endif

vec4 greyed(vec4 c) { return vec4(vec3(dot(c.rgb, vec3(.3, .59, .11))), c.a); }

// The picture as the corners ask for it: greyed, or cut by the shape that the second set shows.
vec4 look() {
    vec4 c = texel(uvs.xy);
#if LOOKS
    if (pageAndLook.y >= 2.0) c *= texel(uvs.zw).a;
    if (mod(pageAndLook.y, 2.0) >= 1.0) c = greyed(c);
#endif
    return c;
}
