out vec2 uv;
out vec3 view; // from the eye through the pixel

// One triangle over the whole picture, behind everything.
void main() {
    vec2 at = vec2(gl_VertexID == 1 ? 3 : -1, gl_VertexID == 2 ? 3 : -1);
    uv = at * .5 + .5;
    view = eyeForward.xyz + eyeRight.xyz * at.x * lens.x + eyeUp.xyz * at.y * lens.y;
    gl_Position = vec4(at, 1, 1);
}
