name: Standard/Grass
name: Scene/Grass
queue: 2450

[pass]
cull: None

[shared]
uniform bool USE_BILLBOARD;
uniform vec4 _CameraPosition = vec4(0, 0, 0, 0); // w: 1 / square of the distance where grass ends
uniform vec4 _CameraRight = vec4(1, 0, 0, 0);
uniform float _GrassDensity = 1; // the share of all tufts that grow
uniform vec4 _WaveAndDistance = vec4(.3, .2, .6, 0); // strength, speed and amount of the sway

[vertex]
// All corners of a tuft lie at its foot. The tangent says how far each goes: to the side, up,
// how much it sways, and where in the wave it starts.
void move(inout Vertex v) {
    vec3 foot = v.position;
    float fade = 1 - clamp(dot(foot - eye.xyz, foot - eye.xyz) * _CameraPosition.w * 1.2 - .2, 0, 1);
    if (fract(v.tangent.w * 7.3) >= _GrassDensity)
        fade = 0;
    vec3 side = USE_BILLBOARD ? _CameraRight.xyz : vec3(cos(v.tangent.w), 0, sin(v.tangent.w));
    v.position += (side * v.tangent.x + vec3(0, v.tangent.y, 0)) * fade;
    float wave = eye.w * (1 + _WaveAndDistance.y * 6) + foot.x * .35 + foot.z * .25 + v.tangent.w * .02;
    float sway = (sin(wave) + .4 * sin(wave * 2.7)) * _WaveAndDistance.x * _WaveAndDistance.z * .3;
    v.position.xz += vec2(sway, sway * .6) * v.tangent.z * v.tangent.y;
    v.normal = vec3(0, 1, 0);
}

[fragment]
uniform sampler2D _MainTex;

vec4 shade() {
    vec4 color = texture(_MainTex, uv.xy) * corner;
    if (color.a < _Cutoff) discard;
    // The grass colour of the game is a half: twice its strength.
    return seen(toLight(color.rgb * min(_Color.rgb * 2, 1)) * lightOn(vec3(0, 1, 0)), 1);
}
