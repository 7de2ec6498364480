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

uniform sampler2D _CloudTex; // sixteen of the largest waves

vec4 shade() {
    vec3 d = normalize(view);
    float up = max(d.y, 0);
    vec3 color = mix(_HorizonColor.rgb, _SkyColor.rgb, 1 - pow(1 - up, 3.5));
    // Towards the sun the horizon glows.
    float near = max(dot(d, sunDirection.xyz), 0);
    vec3 glow = normalize(sunColor.rgb + .001);
    color += glow * pow(near, 6) * .22 * (1 - up);
    if (d.y > .02) {
        vec2 at = d.xz / (d.y + .25) * 1.6 + vec2(eye.w * .004 * _RotationSpeed, 0);
        float cloud = texture(_CloudTex, at * 1.3 / 16).r;
        cloud = smoothstep(1 - _Clouds, 1.25 - _Clouds * .8, cloud + .12) * smoothstep(.02, .25, d.y);
        color = mix(color, mix(_CloudColor.rgb, vec3(1), pow(near, 8) * .5), cloud * .75);
    }
    color = mix(color, _GroundColor.rgb, smoothstep(0, .25, -d.y));
    color += glow * smoothstep(.9993 - .0012 * _SunSize, .9996, near) * .9 + glow * pow(near, 350) * .35;
    return vec4(min(color, 1), 1);
}
