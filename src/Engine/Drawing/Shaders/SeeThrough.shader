name: Scene/SeeThrough

[pass]
covers: much
thins: clear

[fragment]
// What one walks about in, such as a hall, can't go as a whole: with an "_Amount" it opens where it hides whom the eye follows.
bool isOpen(float grain) {
    if (_Amount <= 0 || followed.w <= 0) return false;
    vec3 way = followed.xyz - eye.xyz, here = world - eye.xyz;
    float far = length(way);
    way /= far;
    float along = dot(here, way);
    if (along < .1 || along > far - min(followed.w, 1.5)) return false; // what stands beside them stays
    float aside = length(here - way * along) * far / along; // as it looks at the distance of the followed
    float kept = followed.w * (1 + 4 * (1 - smoothstep(.35, .75, along / far))); // right before the eye a beam hides half the picture
    return smoothstep(kept * .92, kept, aside) <= grain;
}

const vec3 lamplight = vec3(1, .34, .064);

vec4 shade() {
#if FADES
    if (isOpen(fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(.06711056, .00583715)))))) discard;
#endif
    // Half of the opacity marks lit windows.
    return seen(toLight(corner.rgb * _Color.rgb) * lightOn(faceNormal()) + lamplight * 2 * (1 - corner.a) + _ShineValue, _Alpha);
}
