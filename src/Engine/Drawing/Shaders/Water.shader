name: Standard/Water
name: Scene/Water
name: Common/Water
queue: 2900

[pass]
blend: SourceAlpha OneMinusSourceAlpha
depth write: off

[fragment]
uniform bool WATER_DISTORTION;     // waves bend the shore that is seen through them
uniform sampler2D _DeepTex;       // how deep the ground lies below: 0 at the shore, 1 where it can't be seen
uniform sampler2D _BumpMap;
uniform sampler2D _ColorControl;  // colour by depth
uniform vec4 _horizonColor = vec4(.55, .5, .6, 1);
uniform vec4 _WaterColor = vec4(.16, .33, .4, 1);
uniform vec4 _WaveOffset = vec4(0, 0, 0, 0);
uniform float _WaveScale = .06;
uniform vec4 _SunLightDir = vec4(-.41, .74, .18, 0);
uniform float _WaterSpecStrength = 1;
uniform float _WaterSpecRange = .6;

// Slopes of trains of waves that cross and bend each other. Those too fine for the distance are left out, or they would glitter.
vec2 slope(vec2 at, float time) {
    float pixel = max(length(dFdx(at)), length(dFdy(at))), wave = .9, height = 1, angle = .6;
    vec2 sum = vec2(0);
    for (int i = 0; i < 7; i++) {
        vec2 along = vec2(cos(angle), sin(angle));
        sum += along * cos(dot(at + sum * .35, along) * wave + time * sqrt(wave)) * height * (1 - smoothstep(.5, 2, pixel * wave));
        wave *= 1.55;
        height *= .86;
        angle += 2.2;
    }
    return sum * .8;
}

vec4 shade() {
    vec2 at = world.xz + _WaveOffset.xy / max(_WaveScale, .001);
    vec2 tilt = slope(at, eye.w * 1.1);
    float depth = texture(_DeepTex, uv.xy + (WATER_DISTORTION ? tilt * .004 : vec2(0))).r;
    vec3 n = normalize(vec3(-tilt.x * .07, 1, -tilt.y * .07));
    vec3 toEye = normalize(eye.xyz - world);
    float flat_ = pow(1 - max(dot(n, toEye), 0), 3);
    vec3 color = mix(_WaterColor.rgb * (1.15 - depth * .4), _horizonColor.rgb, clamp(flat_ * .9 + .08, 0, 1));
    vec3 light = toLight(color) * (ambient(n) + sunColor.rgb * .4);
    vec3 middle = normalize(toEye + normalize(_SunLightDir.w == 0 ? sunDirection.xyz : _SunLightDir.xyz));
    light += sunColor.rgb * pow(max(dot(n, middle), 0), 60 + 400 * _WaterSpecRange) * _WaterSpecStrength * 1.6;
    // Foam comes and goes along the shore.
    float shore = 1 - smoothstep(0, .12 + .05 * sin(eye.w * .8 + tilt.x), depth);
    light = mix(light, vec3(.8) * (ambient(n) + sunColor.rgb * .5), shore * .65);
    return seen(light, clamp(.55 + depth * .6 + flat_ * .5, 0, 1) * _Alpha * smoothstep(0, .03, depth));
}
