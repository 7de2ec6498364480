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
uniform float _Shore = 0;          // what stands for no depth in that picture: with the ground above, its line is smooth
uniform sampler2D _BumpMap;       // further, finer waves, if there are any
uniform sampler2D _ColorControl;  // colour by depth, on top of the two below
uniform vec4 _ShallowColor = vec4(.3, .52, .5, 1);
uniform vec4 _DeepColor = vec4(.05, .15, .24, 1);
uniform vec4 _horizonColor = vec4(0); // what it mirrors of the sky; without it that of the scene
uniform vec4 _WaveOffset = vec4(0);   // how far the waves have wandered, in two ways: at 1 they are where they began
uniform float _WaveScale = .02;       // 1 / the length after which they repeat
uniform float _RefrDistort = .2;
uniform vec4 _SunLightDir = vec4(0);
uniform float _WaterSpecStrength = 1;
uniform float _WaterSpecRange = .6;

// How often each train of waves rises within that length.
const vec2 trains[7] = vec2[7](vec2(4, 6), vec2(-9, 6), vec2(14, -9), vec2(-6, -25), vec2(38, -11), vec2(-23, 57), vec2(71, 64));

// Slopes of trains of waves that cross and bend each other. Those too fine for the distance are left out, or they would glitter.
vec2 slope(vec2 at, float time) {
    float pixel = max(length(dFdx(at)), length(dFdy(at))), height = 1;
    vec2 sum = vec2(0);
    for (int i = 0; i < 7; i++) {
        vec2 along = normalize(trains[i]);
        float wave = length(trains[i]) * _WaveScale * 6.2832;
        vec2 wandered = i % 2 == 0 ? _WaveOffset.xy : _WaveOffset.zw;
        float place = dot(at + sum * .35, along) * wave + dot(wandered, trains[i]) * 6.2832;
        sum += along * cos(place + time * sqrt(wave)) * height * (1 - smoothstep(.5, 2, pixel * wave));
        height *= .86;
    }
    return sum * .8;
}

// What lies in a direction from the water: hills all around, and the sky above them.
vec3 mirrored(vec3 way) {
    vec3 haze = toLight(fogColor.rgb);
    vec3 sky = _horizonColor.a > 0 ? toLight(_horizonColor.rgb) : mix(haze, skyLight.rgb, smoothstep(.25, .8, way.y));
    return mix(mix(sideLight.rgb * .3, haze, .15), sky, smoothstep(.08, .34, way.y));
}

vec4 shade() {
    vec2 tilt = slope(world.xz, eye.w * 1.1);
    float depth = texture(_DeepTex, uv.xy + (WATER_DISTORTION ? tilt * .02 * _RefrDistort : vec2(0))).r;
    depth = max(depth - _Shore, 0) / (1 - _Shore);
    vec3 n = normalize(vec3(-tilt.x * .07, 1, -tilt.y * .07));
    vec3 toEye = normalize(eye.xyz - world);
    float mirrors = clamp(pow(1 - max(dot(n, toEye), 0), 3) * .85 + .05, 0, 1);

    vec3 body = mix(_ShallowColor.rgb, _DeepColor.rgb, smoothstep(0, .85, depth)) * texture(_ColorControl, vec2(depth, .5)).rgb;
    vec3 light = toLight(body) * (ambient(n) + sunColor.rgb * .45);
    light = mix(light, mirrored(reflect(-toEye, n)), mirrors);
    vec3 middle = normalize(toEye + normalize(_SunLightDir.xyz == vec3(0) ? sunDirection.xyz : _SunLightDir.xyz));
    vec2 place = world.xz * vec2(2.1, 2.9) + tilt * 1.5;
    float sparkles = smoothstep(.15, .8, sin(place.x + eye.w * .7) * sin(place.y + place.x * .6 - eye.w * .5));
    sparkles = mix(sparkles, .2, smoothstep(1, 3, max(fwidth(place.x), fwidth(place.y)))); // too far away to tell them apart
    light += sunColor.rgb * pow(max(dot(n, middle), 0), 60 + 400 * _WaterSpecRange) * _WaterSpecStrength * 1.6 * sparkles;

    // A thin line of foam comes and goes along the shore.
    float reach = .035 + .02 * sin(eye.w * .8 + world.x * .35 + world.z * .3) + tilt.x * .006;
    float foam = smoothstep(0, .012, depth) * (1 - smoothstep(reach * .6, reach, depth)) * .5;
    light = mix(light, vec3(.85) * (ambient(n) + sunColor.rgb * .5), foam);
    float clear = 1 - clamp(.22 + depth * 1.9, 0, .97);
    float alpha = max(1 - clear * (1 - mirrors), foam) * _Alpha * smoothstep(0, .012, depth);
    if (alpha < .004) discard;
    return seen(light, alpha);
}
