name: Vela/Effect/GlobalFog

[shared]
uniform sampler2D _MainTex;
uniform sampler2D _CameraDepthTexture;
uniform vec4 _FrustumCornersWS0 = vec4(0, 0, 0, 0); // from the eye to the corners of the farthest that it sees, clockwise from the upper left
uniform vec4 _FrustumCornersWS1 = vec4(0, 0, 0, 0);
uniform vec4 _FrustumCornersWS2 = vec4(0, 0, 0, 0);
uniform vec4 _FrustumCornersWS3 = vec4(0, 0, 0, 0);
uniform vec4 _CameraWS = vec4(0, 0, 0, 0);
uniform vec4 _HeightParams = vec4(0, 0, 0, 0); // height, the eye above it, whether it is below, density
uniform vec4 _DistanceParams = vec4(0, 1, 0, 0); // y: 1 leaves the sky clear
uniform vec4 _pFogColor = vec4(1, 1, 1, 1);
uniform vec4 _SceneFogParams = vec4(0, 0, 0, 0);
uniform vec4 _SceneFogMode = vec4(1, 0, 0, 0); // y: by the way to the eye, not by depth

float thickness(float far) {
    if (_SceneFogMode.x == 1) return 1 - clamp(far * _SceneFogParams.z + _SceneFogParams.w, 0, 1);
    float thick = far * (_SceneFogMode.x == 2 ? _SceneFogParams.y : _SceneFogParams.x);
    return 1 - exp2(_SceneFogMode.x == 2 ? -thick : -thick * thick);
}

// How much fog lies along the way, of which only what is below the height counts.
float below(vec3 way) {
    float top = _HeightParams.y, end = top + way.y;
    float part = clamp(top <= 0 && end <= 0 ? 1 : top > 0 && end > 0 ? 0 : (top <= 0 ? -top : -end) / max(abs(way.y), .0001), 0, 1);
    return 1 - exp(-length(way) * part * _HeightParams.w * .02);
}

vec4 fog(bool byDistance, bool byHeight) {
    vec4 color = texture(_MainTex, uv);
    float depth = texture(_CameraDepthTexture, uv).r;
    if (depth >= 1 && _DistanceParams.y == 1) return color;
    float ahead = distanceOf(depth);
    vec3 way = mix(mix(_FrustumCornersWS3.xyz, _FrustumCornersWS2.xyz, uv.x), mix(_FrustumCornersWS0.xyz, _FrustumCornersWS1.xyz, uv.x), uv.y) * (ahead / reach.y);
    float far = max((_SceneFogMode.y == 1 ? length(way) : ahead) + _DistanceParams.x, 0);
    float thick = byDistance ? thickness(far) : 0;
    if (byHeight) thick = max(thick, below(way));
    return vec4(mix(color.rgb, _pFogColor.rgb, thick), color.a);
}

[pass]
over: screen

[fragment]
vec4 shade() { return fog(true, true); }

[pass]
over: screen

[fragment]
vec4 shade() { return fog(true, false); }

[pass]
over: screen

[fragment]
vec4 shade() { return fog(false, true); }
