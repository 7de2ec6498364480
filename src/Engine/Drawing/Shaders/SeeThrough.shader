name: Scene/SeeThrough

[pass]

[fragment]
// Between the eye and whom it follows it thins out, so that they stay in sight.
bool isInTheWay() {
    if (followed.w <= 0) return false;
    vec3 way = followed.xyz - eye.xyz, here = world - eye.xyz;
    float far = length(way);
    way /= far;
    float along = dot(here, way);
    if (along < .1 || along > far - min(followed.w, 1.5)) return false; // what stands beside them stays
    float aside = length(here - way * along) * far / along; // as it looks at the distance of the followed
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(.06711056, .00583715))));
    float near = 1 - smoothstep(.35, .75, along / far); // right before the eye a roof hides half the picture
    float kept = followed.w * (1 + 4 * near);
    // A veil of it stays. In a fight it is thinner: foes behind a thick one would look as if they were thinning out themselves.
    float veil = mix(.5 - .25 * near, .08, clamp((followed.w - 1.5) / 2.5, 0, 1));
    return max(smoothstep(kept * .5, kept * 1.3, aside), veil) < grain;
}

const vec3 lamplight = vec3(1, .34, .064);

vec4 shade() {
    if (isInTheWay()) discard;
    // Half of the opacity marks lit windows.
    return seen(toLight(corner.rgb * _Color.rgb) * lightOn(faceNormal()) + lamplight * 2 * (1 - corner.a) + _ShineValue, 1);
}
