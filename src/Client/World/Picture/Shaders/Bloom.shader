name: Vela/Effect/Bloom

[shared]
uniform sampler2D _MainTex;
uniform vec4 _Parameter = vec4(.5, 0, .25, .32); // width of the blur; z: what is brighter glows; w: how much

vec4 along(vec2 step) {
    step *= _Parameter.x;
    return texture(_MainTex, uv) * .28 + (texture(_MainTex, uv + step * 1.5) + texture(_MainTex, uv - step * 1.5)) * .23 +
        (texture(_MainTex, uv + step * 3.5) + texture(_MainTex, uv - step * 3.5)) * .13;
}

vec4 smaller() {
    vec2 pixel = .5 / vec2(textureSize(_MainTex, 0));
    return (texture(_MainTex, uv + pixel) + texture(_MainTex, uv - pixel) + texture(_MainTex, uv + pixel * vec2(1, -1)) + texture(_MainTex, uv + pixel * vec2(-1, 1))) / 4;
}

[pass]
over: screen

[fragment]
uniform sampler2D _Bloom;

vec4 shade() { return vec4(texture(_MainTex, uv).rgb + texture(_Bloom, uv).rgb, 1); }

[pass]
over: screen

[fragment]
vec4 shade() { return vec4(max(smaller().rgb - _Parameter.z, 0) * _Parameter.w * 2, 1); }

[pass]
over: screen

[fragment]
vec4 shade() { return along(vec2(0, 2.0 / textureSize(_MainTex, 0).y)); }

[pass]
over: screen

[fragment]
vec4 shade() { return along(vec2(2.0 / textureSize(_MainTex, 0).x, 0)); }

[pass]
over: screen

[fragment]
uniform sampler2D _Bloom;

vec4 shade() { return vec4(texture(_MainTex, uv).rgb + texture(_Bloom, uv).rgb, 1); }

[pass]
over: screen

[fragment]
// A blow: all of it shines, reddish.
vec4 shade() { return vec4(smaller().rgb * vec3(.7, .3, .3), 1); }
