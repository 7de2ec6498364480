name: Standard/Outline
queue: 2310

[pass]
cull: None
spares: 32

[vertex]
// Away from the figure's middle, to the side and up or down, by a pixel or so: a little more where it is near. Figures are spared: only what reaches past them shows.
void move(inout Vertex v) {
    const float least = .09, most = .18, nearBy = 1.4, ofMiddle = 12; // in hundredths of the picture's height
    vec3 away = v.position - texelFetch(objects, (firstObject + gl_InstanceID) * 6 + 5).yzw;
    float far = lens.z > 0 ? 1 : max(dot(v.position - eye.xyz, eyeForward.xyz), .1);
    vec2 way = clamp(vec2(dot(away, eyeRight.xyz), dot(away, eyeUp.xyz)) * ofMiddle, -1, 1) * clamp(nearBy / far, least, most) * far * lens.y * .02;
    v.position += eyeRight.xyz * way.x + eyeUp.xyz * way.y;
}

[fragment]
vec4 shade() {
    ofFight = 1;
    return seen(toLight(_Color.rgb), 1);
}
