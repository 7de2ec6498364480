// Aside from where it is, by so many hundredths of the picture's height; a little farther away, so that only what reaches past the figure shows.
void reachOut(inout Vertex v, vec2 way) {
    const float behind = .35;
    vec3 from = v.position - eye.xyz;
    float far = lens.z > 0 ? 1 : dot(from, eyeForward.xyz);
    v.position += (eyeRight.xyz * way.x + eyeUp.xyz * way.y) * far * lens.y * .02 + normalize(from) * behind;
}
