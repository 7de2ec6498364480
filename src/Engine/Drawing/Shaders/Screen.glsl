out vec2 uv;
out vec3 view; // from the eye through the pixel

layout(location = 9) in vec4 part; // left, bottom, right, top of what is filled: from 0 to 1

// Two triangles for each part, behind everything. A driver without a card knows them for a rectangle, which it fills the fastest.
void main() {
    int corner = gl_VertexID % 6;
    uv = vec2(corner == 1 || corner == 2 || corner == 4 ? part.z : part.x, corner == 2 || corner == 4 || corner == 5 ? part.w : part.y);
    vec2 at = uv * 2 - 1;
    view = eyeForward.xyz + eyeRight.xyz * at.x * lens.x + eyeUp.xyz * at.y * lens.y;
    gl_Position = vec4(at, 1, 1);
    bring();
}
