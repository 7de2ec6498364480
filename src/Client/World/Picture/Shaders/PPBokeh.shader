name: PP/Bokeh

[pass]
over: screen

[shared]
uniform sampler2D _MainTex;
uniform float _MaxCoC = .01;
uniform float _RcpAspect = .5625;

// Pixels around, on a ring that is as wide as this one is out of focus.
vec4 ring(float turn) {
    vec4 middle = texture(_MainTex, uv), sum = middle;
    float wide = middle.a * _MaxCoC;
    for (int i = 0; i < 6; i++) {
        float angle = turn + i * 1.0472;
        vec4 other = texture(_MainTex, uv + vec2(cos(angle) * _RcpAspect, sin(angle)) * wide);
        sum += vec4(mix(middle.rgb, other.rgb, other.a), other.a); // what is sharp doesn't run into what isn't
    }
    return sum / 7;
}

[fragment]
uniform sampler2D _DepthTex;
uniform float _Distance = 10;
uniform float _LensCoeff = 1;
uniform float _RcpMaxCoC = 100;

// How far out of focus each pixel is, from 0 to 1, as alpha.
vec4 shade() {
    float far = distanceOf(texture(_DepthTex, uv).r);
    float blur = abs(far - _Distance) * _LensCoeff / max(far, .0001);
    return vec4(texture(_MainTex, uv).rgb, clamp(blur * _RcpMaxCoC, 0, 1));
}

[pass]
over: screen

[fragment]
vec4 shade() { return ring(0); }

[pass]
over: screen

[fragment]
vec4 shade() { return ring(.5236); }
