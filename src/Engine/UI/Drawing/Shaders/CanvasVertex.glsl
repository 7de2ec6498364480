layout(location = 0) in vec3 cornerAt;
layout(location = 1) in vec4 cornerPaint;
layout(location = 2) in vec4 cornerUv;      // both sets
layout(location = 3) in vec4 cornerWindow;  // left, bottom, right, top of what masks leave: eighths from -4096
layout(location = 4) in vec2 cornerPage;    // the page, and how it looks: see CanvasFragment
layout(location = 5) in vec3 cornerNormal;  // the corner's place in its rectangle from 0 to 1; shaders with a vertex part get what code gave it

uniform mat4 canvasToClip;

out vec4 paint;
out vec4 uvs;
flat out vec2 pageAndLook;
out vec2 place;
out float gl_ClipDistance[4];

void main() {
    vec4 window = cornerWindow / 8.0 - 4096.0;
    gl_ClipDistance[0] = cornerAt.x - window.x;
    gl_ClipDistance[1] = cornerAt.y - window.y;
    gl_ClipDistance[2] = window.z - cornerAt.x;
    gl_ClipDistance[3] = window.w - cornerAt.y;
    paint = vec4(cornerPaint.rgb * cornerPaint.a, cornerPaint.a);
    uvs = cornerUv;
    pageAndLook = cornerPage;
    place = cornerNormal.xy;
    gl_Position = canvasToClip * vec4(cornerAt, 1);
#if PLACES
    gl_Position = placed(gl_Position, cornerNormal);
#endif
}
