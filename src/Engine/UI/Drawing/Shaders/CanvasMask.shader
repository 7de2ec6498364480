name: UI/Mask
queue: 3000

[pass]

[fragment]
uniform sampler2D _MaskTex;
uniform vec4 _PositionScale = vec4(0, 0, 1, 1); // middle of the window, and its size as shares of the mask's
uniform vec4 _SizeInfo = vec4(1, 1, 1, 1);      // width and height of the rectangle

// An overlay with a window in it, in the shape of the mask.
vec4 shade() {
    vec2 size = max(_PositionScale.zw * vec2(textureSize(_MaskTex, 0)), vec2(.001));
    vec2 at = ((place - .5) * _SizeInfo.xy - _PositionScale.xy) / size + .5;
    vec2 inside = step(vec2(0), at) * step(at, vec2(1));
    return look() * paint * (1 - texture(_MaskTex, at).a * inside.x * inside.y);
}
