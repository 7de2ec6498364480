name: Vela/Effect/SSAO

[shared]
uniform sampler2D _MainTex;
uniform sampler2D _CameraDepthTexture;
uniform sampler2D _RandomTexture;
uniform sampler2D _SSAO;
uniform vec4 _FarCorner = vec4(1, 1, 1, 0); // half the width and height of the farthest that is seen, and how far that is
uniform vec4 _NoiseScale = vec4(1, 1, 0, 0);
uniform vec4 _Params = vec4(.4, .01, 1, 1.5); // radius, least distance, attenuation, strength
uniform vec4 _TexelOffsetScale = vec4(0, 0, 0, 0);

vec3 placeAt(vec2 at) {
    float far = distanceOf(texture(_CameraDepthTexture, at).r);
    return vec3((at * 2 - 1) * _FarCorner.xy, _FarCorner.z) * (far / _FarCorner.z);
}

// How much of what lies around a place stands before it.
vec4 closeness(int count) {
    vec3 here = placeAt(uv);
    if (here.z > _FarCorner.z * .9) return vec4(1);
    vec3 normal = normalize(cross(dFdy(here), dFdx(here)));
    vec2 random = texture(_RandomTexture, uv * _NoiseScale.xy).rg * 2 - 1;
    float turn = random.x * 3.14, hidden = 0;
    vec2 wide = _Params.x / here.z * _FarCorner.z / _FarCorner.xy * .5;
    for (int i = 0; i < count; i++) {
        float part = (i + .5) / count, angle = turn + i * 2.4;
        vec3 way = placeAt(uv + vec2(cos(angle), sin(angle)) * sqrt(part) * wide) - here;
        float far = length(way);
        hidden += max(dot(way / max(far, .0001), normal) - .1, 0) * step(_Params.y, far) * clamp(1 - far * _Params.z / (_Params.x * 2), 0, 1);
    }
    return vec4(vec3(clamp(1 - hidden / count * 2 * _Params.w, 0, 1)), 1);
}

[pass]
over: screen

[fragment]
vec4 shade() { return closeness(8); }

[pass]
over: screen

[fragment]
vec4 shade() { return closeness(14); }

[pass]
over: screen

[fragment]
vec4 shade() { return closeness(26); }

[pass]
over: screen

[fragment]
// Only between places that are about as far away.
vec4 shade() {
    float far = distanceOf(texture(_CameraDepthTexture, uv).r), sum = texture(_SSAO, uv).r, all = 1;
    for (int i = 1; i <= 3; i++)
        for (int side = -1; side <= 1; side += 2) {
            vec2 at = uv + _TexelOffsetScale.xy * i * side;
            float alike = step(abs(distanceOf(texture(_CameraDepthTexture, at).r) - far), far * .05);
            sum += texture(_SSAO, at).r * alike;
            all += alike;
        }
    return vec4(vec3(sum / all), 1);
}

[pass]
over: screen

[fragment]
vec4 shade() { return vec4(texture(_MainTex, uv).rgb * texture(_SSAO, uv).r, 1); }
