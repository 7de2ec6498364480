name: Standard/Sky
queue: 2500

[pass]
over: screen
depth: LessOrEqual

[fragment]
uniform vec4 _SkyColor = vec4(.25, .33, .55, 1);
uniform vec4 _HorizonColor = vec4(.98, .72, .55, 1);
uniform vec4 _GroundColor = vec4(.42, .38, .45, 1);
uniform vec4 _CloudColor = vec4(1, .84, .74, 1);
uniform float _Clouds = .5;
uniform float _RotationSpeed = 1;
uniform float _SunSize = 1;
uniform vec4 _Moon = vec4(0); // where it stands, and the sine of half its width; 0 for none
uniform vec4 _MoonColor = vec4(.96, .93, .84, 1);
uniform float _Stars = 0;

uniform sampler2D _CloudTex; // sixteen of the largest waves

// One for some cells of a grid through which the sky passes, never in its middle.
float star(vec3 at) {
    vec3 cell = floor(at);
    vec3 chance = fract(sin(vec3(dot(cell, vec3(12.99, 78.23, 37.72)), dot(cell, vec3(39.35, 11.14, 83.16)), dot(cell, vec3(73.16, 52.24, 9.15)))) * 43758.55);
    float away = length(at - cell - .25 - .5 * chance);
    return (1 - smoothstep(.04, .05 + .16 * chance.x * chance.x, away)) * (.35 + .65 * chance.y) * (.8 + .2 * sin(eye.w * (1 + chance.z * 2) + chance.x * 40));
}

vec3 withMoon(vec3 sky, vec3 d) {
    vec3 place = normalize(_Moon.xyz);
    vec3 aside = normalize(cross(vec3(0, 1, 0), place));
    vec2 at = vec2(dot(d, aside), dot(d, cross(place, aside))) / _Moon.w;
    float away = dot(d, place) > 0 ? length(at) : 9;
    sky += _MoonColor.rgb * exp(-2.4 * max(away - 1, 0)) * .3;
    vec2 ground = at * (1 + .18 * away * away);
    float seas = smoothstep(.42, .62, texture(_CloudTex, ground * .075 + .31).r);
    float dents = texture(_CloudTex, ground * .3 + .1).r;
    vec3 face = _MoonColor.rgb * (1.02 - .26 * seas - .12 * smoothstep(.5, .7, dents) - .12 * away * away);
    return mix(face, sky, smoothstep(.985, 1.01, away));
}

float billows(vec2 at) { return texture(_CloudTex, at / 1100).r * .65 + texture(_CloudTex, at / 320 + .37).r * .35; }

// Wherever the ground ends one looks down on clouds, lit from the side.
vec3 seaOfClouds(vec3 d) {
    vec2 at = eye.xz + d.xz * (max(eye.y, 0) + 26) / max(-d.y, .02) + eye.w * .7;
    float here = billows(at);
    float lit = here - billows(at + normalize(sunDirection.xz + .0001) * 14);
    return mix(_GroundColor.rgb, _CloudColor.rgb, clamp(smoothstep(.3, .68, here) * .75 + lit * 3, 0, 1));
}

vec4 shade() {
    vec3 d = normalize(view);
    float up = max(d.y, 0);
    vec3 color = mix(_HorizonColor.rgb, _SkyColor.rgb, 1 - pow(1 - up, 3.5));
    // Towards the sun the horizon glows.
    float near = max(dot(d, sunDirection.xyz), 0);
    vec3 glow = normalize(sunColor.rgb + .001);
    color += glow * pow(near, 6) * .22 * (1 - up);
    if (_Stars > 0 && d.y > 0)
        color += star(d * 46) * _Stars * smoothstep(0, .2, d.y);
    if (_Moon.w > 0)
        color = withMoon(color, d);
    if (d.y > .02) {
        vec2 at = d.xz / (d.y + .25) * 1.6 + vec2(eye.w * .004 * _RotationSpeed, 0);
        float cloud = texture(_CloudTex, at * 1.3 / 16).r;
        cloud = smoothstep(1 - _Clouds, 1.25 - _Clouds * .8, cloud + .12) * smoothstep(.02, .25, d.y);
        color = mix(color, mix(_CloudColor.rgb, vec3(1), pow(near, 8) * .5), cloud * .75);
    }
    if (d.y < 0)
        color = mix(color, seaOfClouds(d), smoothstep(0, .16, -d.y));
    if (_Moon.w == 0)
        color += glow * smoothstep(.9993 - .0012 * _SunSize, .9996, near) * .9 + glow * pow(near, 350) * .35;
    return vec4(min(color, 1), 1);
}
