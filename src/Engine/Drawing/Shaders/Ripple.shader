name: Vela/Ripple
queue: 2950

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off
cull: None

[vertex]
uniform float _Scale = 1;
const float side = 1.5; // of its square

void move(inout Vertex v) {
    v.position.xz += vec2(v.uv.x - .5, .5 - v.uv.y) * side * (_Scale - 1);
}

[fragment]
uniform sampler2D _MainTex;

// The colour of the game is a half: twice its strength.
vec4 shade() {
    vec4 color = texture(_MainTex, uv.xy);
    return seen(toLight(color.rgb * min(_Color.rgb * 2, 1)) * (ambient(vec3(0, 1, 0)) + sunColor.rgb * .5), color.a * _Color.a);
}
