name: Scene/SeeThrough

[pass]

[vertex]
out vec3 inHouse;              // the place in the thing's own measures
flat out vec3 eyeInHouse;      // the eye's
flat out vec3 followedInHouse; // and that of whom it follows

void move(inout Vertex v) {
    int at = (firstObject + gl_InstanceID) * 6;
    vec4 row0 = texelFetch(objects, at), row1 = texelFetch(objects, at + 1), row2 = texelFetch(objects, at + 2);
    vec3 place = vec3(row0.w, row1.w, row2.w);
    mat3 back = mat3(row0.xyz, row1.xyz, row2.xyz);
    vec3 scales = row0.xyz * row0.xyz + row1.xyz * row1.xyz + row2.xyz * row2.xyz;
    inHouse = meshPosition;
    eyeInHouse = back * (eye.xyz - place) / scales;
    followedInHouse = back * (followed.xyz - place) / scales;
}

[fragment]
uniform vec4 _Walls = vec4(0, 0, 0, 0); // of a house: half its width, its height and half its depth, around its place; w: 1 for what goes as soon as houses do
in vec3 inHouse;
flat in vec3 eyeInHouse;
flat in vec3 followedInHouse;

// Where on the way from the eye the walls begin and end, from 0 to 1; at 1 both when they aren't in between.
vec2 wallsBefore(vec3 place) {
    vec3 way = place - eyeInHouse + 1e-5;
    vec3 low = (vec3(-_Walls.x, 0, -_Walls.z) - eyeInHouse) / way, high = (_Walls.xyz - eyeInHouse) / way;
    vec3 into = min(low, high), outOf = max(low, high);
    float first = max(max(max(into.x, into.y), into.z), 0), last = min(min(min(outOf.x, outOf.y), outOf.z), 1);
    return first < last ? vec2(first, last) : vec2(1);
}

// Between the eye and whom it follows it thins out, so that they stay in sight.
bool isInTheWay() {
    if (followed.w <= 0) return false;
    vec3 way = followed.xyz - eye.xyz, here = world - eye.xyz;
    float far = length(way);
    way /= far;
    float along = dot(here, way);
    if (along < .1) return false;
    float aside = length(here - way * along) * far / along; // as it looks at the distance of the followed
    // Walls have no inner side: where they thin out, doors and windows of the far ones would hang in the air if they didn't thin out alike.
    along *= wallsBefore(inHouse).x;
    if (along > far - min(followed.w, 1.5)) return false; // what stands beside them stays
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(.06711056, .00583715))));
    // Right before the eye a roof hides half the picture. A house is as near as its middle, or its far end would stay without the rest.
    vec3 wayInHouse = followedInHouse - eyeInHouse;
    float middle = dot(vec3(0, _Walls.y / 2, 0) - eyeInHouse, wayInHouse) / dot(wayInHouse, wayInHouse);
    float near = 1 - smoothstep(.35, .75, _Walls.y > 0 ? middle : along / far);
    vec2 hiding = wallsBefore(followedInHouse);
    near = max(max(near, _Walls.w), min((hiding.y - hiding.x) * far / 1.5, 1)); // a house that hides them goes with its ridge and chimney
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
