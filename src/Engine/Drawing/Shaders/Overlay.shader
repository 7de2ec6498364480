name: Standard/Overlay
name: Custom/CharacterOverlay
name: Custom/CharacterCombineOverlay
queue: 2250

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth: Greater
depth write: off

[vertex]
const float apart = .45; // what is nearer to the figure than this hides nothing of it, such as the ground around soles

// Comes nearer along the way to the eye, and so keeps its place in the picture.
void move(inout Vertex v) {
    v.position += normalize(eye.xyz - v.position) * apart;
}

[fragment]
#include CharacterLight
uniform sampler2D _MainTex;
uniform sampler2D _MainTex1;
uniform sampler2D _MainTex2;
uniform vec4 _Color1 = vec4(1, 1, 1, 1);
uniform vec4 _Color2 = vec4(1, 1, 1, 1);
uniform vec4 _TransparentColor = vec4(.15, .43, .97, 1);

// A figure behind something else shows through it: in its own colours, with a pale outline. It is drawn after all that hides it, and before its own parts.
vec4 shade() {
    if (_Amount > 0 || followed.w <= 0) discard; // films show whom they want to
    float edge = 1 - abs(dot(faceNormal(), normalize(eye.xyz - world)));
    vec3 own = corner.rgb * (uv.x < 1 ? texture(_MainTex, uv.xy) * _Color
        : uv.x < 2 ? texture(_MainTex1, uv.xy - vec2(1, 0)) * _Color1 : texture(_MainTex2, uv.xy - vec2(2, 0)) * _Color2).rgb;
    vec3 color = mix(.85 * (uv.x < 1 ? dyed(own) : own), vec3(1, .93, .8), .8 * smoothstep(.6, .95, edge));
    return vec4(color, _TransparentColor.a * _Alpha * .8);
}
