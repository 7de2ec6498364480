// How figures are lit: like everything else, with a bright rim, and with the lights that effects lay over them.
uniform vec4 _RimColor = vec4(1, .86, .74, 1);
uniform float _RimPower = 4;
uniform vec4 _GlobalSpecularColor = vec4(1, 1, 1, 1); // how bright edges are in this scene, as under a moon
uniform float _Pale = 0; // the fallen: their colours are gone at 1
uniform float _FigureColors = 0; // how much stronger they are where the picture loses its own
uniform bool ENABLE_RIM_LIGHT;
uniform vec4 _RimLightColor = vec4(1, 1, 1, 1);
uniform float _RimLightRange = 2;
uniform float _RimLightIntensity = 0;
uniform bool ENABLE_FLOW_LIGHT;
uniform sampler2D _FlowLightTex;
uniform vec4 _FlowLightColor = vec4(1, 1, 1, 1);
uniform vec4 _FlowLightFactor = vec4(0, 0, 0, 0); // speed in x and y, further repeats in z and w
uniform float _FlowLightIntensity = 0;
uniform bool CAMERA_LIGHT; // figures in the interface bring their own light
uniform vec4 _CameraAmbientColor = vec4(1, .94, .95, 1);
uniform vec4 _CameraDiffuseColor = vec4(1, .93, .82, 1);
uniform vec4 _CameraLightColor = vec4(1, 1, 1, 1);
uniform float _CameraLightIntensity = 1;
uniform vec4 _CoatColor = vec4(0); // what the coat is dyed in, and how much of it; at 1 all of it, as wings
uniform vec4 _CameraLightDir = vec4(-.4, -.5, .75, 0); // from the side to which figures look, and not straight, or faces would look flat

float grain(vec3 at) { return fract(sin(dot(at, vec3(12.9898, 78.233, 37.719))) * 43758.5453); }

// Soft noise between 0 and 1.
float clouds(vec3 at) {
    vec3 cell = floor(at), f = fract(at);
    f *= f * (3 - 2 * f);
    vec4 low = vec4(grain(cell), grain(cell + vec3(1, 0, 0)), grain(cell + vec3(0, 1, 0)), grain(cell + vec3(1, 1, 0)));
    cell.z += 1;
    vec4 high = vec4(grain(cell), grain(cell + vec3(1, 0, 0)), grain(cell + vec3(0, 1, 0)), grain(cell + vec3(1, 1, 0)));
    vec4 near = mix(low, high, f.z);
    return mix(mix(near.x, near.y, f.x), mix(near.z, near.w, f.x), f.y);
}

// Figures dissolve by _Amount with an edge that glows: the answer is its light.
vec3 dissolve() {
#if !FADES
    return vec3(0);
#else
    if (_Amount <= 0) return vec3(0);
    float left = clouds(world * 7) * .7 + clouds(world * 17) * .3 - _Amount * 1.01;
    if (left < 0) discard;
    return vec3(1, .62, .25) * (1 - smoothstep(0, .08, left)) * min(_Amount * 20, 1) * 1.6 * (1 - _Pale);
#endif
}

// The side shows in cloth: skin, leather, gold and steel stay as they are, and dark boots and trousers only lose their colour.
vec3 dyed(vec3 color) {
    float bright = dot(color, vec3(.3, .59, .11)), least = min(min(color.r, color.g), color.b), most = max(max(color.r, color.g), color.b);
    float full = (most - least) / max(most, .01), hue = (color.g - color.b) / max(color.r - color.b, .01); // from red at 0 to yellow at 1
    float warm = step(color.b, color.g) * step(color.g, color.r) * smoothstep(.22, .3, full) * smoothstep(.26, .34, hue) * (1 - smoothstep(.8, .9, hue));
    float steel = (1 - smoothstep(.14, .18, full)) * (1 - smoothstep(.93, .945, bright));
    float skin = 1 - smoothstep(.03, .05, distance(color.gb / max(color.r, .01), vec2(.784, .63)));
    bool isAll = _CoatColor.a >= 1;
    vec3 coat = _CoatColor.rgb * (.3 + (isAll ? .8 : 1.3) * bright); // feathers are white
    return mix(color, mix(vec3(bright), coat, smoothstep(.19, .27, bright)), _CoatColor.a * (isAll ? 1 : 1 - max(max(warm, steel), skin)));
}

// A low sun would burn white and gold out: bright light rises ever slower, and some of it is as white as by day.
vec3 softLight(vec3 light) {
    float most = max(max(light.r, light.g), light.b), over = max(most - .55, 0);
    return mix(light, vec3(most), min(over, 1) * .3) * ((most - over + .45 * over / (.45 + over)) / max(most, .01));
}

float ofLightFromBehind = .6; // beasts and villagers have less of it than heroes

// From above and beyond them, wherever the eye is: it draws heads, shoulders and outlines, and so sets them off from the ground.
float lightFromBehind(vec3 n, float edge) {
    vec3 way = world - eye.xyz;
    float behind = max(dot(n, normalize(vec3(way.x, .7 * length(way.xz), way.z))), 0);
    float seen = 1 - smoothstep(.9, .98, edge); // faces that one sees from the side flicker
    float open = smoothstep(.55, .95, n.y); // a crown or a shoulder that lies open to the sky would be a pale lid
    return smoothstep(.3, .85, edge) * seen * (.2 + behind) * ofLightFromBehind * (1 - .75 * open);
}

// White fur and feathers keep their folds in bright light.
vec3 keptInForm(vec3 light) {
    const float full = .46;
    float most = max(max(light.r, light.g), light.b), over = max(most - full, 0);
    return light * ((most - over + over / (1 + 2.6 * over)) / max(most, .01));
}

// In a fight the role and whom it has chosen shine a little: they come first, and everybody else stands back.
const float ofFighters = .2;

float polish = 0; // of metal

// Metal shows the sky where it leans up and the ground where it leans down, and a bright spot of the light on it.
vec3 glint(vec3 light, vec3 n) {
    vec3 way = normalize(world - eye.xyz), from = CAMERA_LIGHT ? -_CameraLightDir.xyz / max(length(_CameraLightDir.xyz), 1e-4) : sunDirection.xyz;
    vec3 back = reflect(way, n);
    float spot = pow(max(dot(back, from), 0), 10) * (CAMERA_LIGHT ? 1 : .3 + .7 * sunlit());
    if (CAMERA_LIGHT)
        return light * mix(1, .62 + 1.1 * smoothstep(-.25, .6, back.y), polish) + vec3(1, .95, .86) * spot * polish * .7;
    vec3 mirrored = mix(vec3(.56, .48, .44), vec3(1.52, 1.62, 1.80), smoothstep(-.2, .5, back.y));
    float streak = smoothstep(.72, .96, sin(dot(world - eye.xyz, vec3(.45, .8, .4)) * 9)); // glides over plate and blade as one looks around them
    return light * mix(vec3(1), mirrored + streak * .9, polish) + vec3(1, .95, .86) * (spot + .16 * streak) * polish;
}

vec3 characterLight(vec3 color) {
    ofFight = 1;
    vec3 n = faceNormal();
    float first = CAMERA_LIGHT ? 0 : min(_ShineValue / ofFighters, 1), fight = CAMERA_LIGHT ? 0 : clamp(followed.w - 1.5, 0, 1);
    float edge = 1 - max(dot(n, normalize(eye.xyz - world)), 0);
    vec3 light = toLight(color);
    if (CAMERA_LIGHT) {
        float front = max(dot(n, -_CameraLightDir.xyz / max(length(_CameraLightDir.xyz), 1e-4)) + .3, 0) / 1.3; // it may have none; it reaches around a cheek
        light *= toLight(_CameraAmbientColor.rgb) * (.46 + .12 * n.y) + toLight(_CameraDiffuseColor.rgb * _CameraLightColor.rgb) * front * _CameraLightIntensity;
    } else {
        vec3 falls = softLight(lightOn(n) + .14); // at night they would be as dark as the ground
        vec3 warm = vec3(1.12, 1, .85) * (.04 + dot(falls, vec3(.3, .59, .11)));
        light *= mix(falls, warm, .85 * first * clamp(2 * (color.r - color.b), 0, 1)); // in the blue light of a hall an orange coat would be a brown one
    }
    if (CAMERA_LIGHT)
        light += toLight(_RimColor.rgb) * pow(edge, _RimPower) * .6 * (.5 + .5 * n.y);
    else
        light += toLight(_RimColor.rgb * _GlobalSpecularColor.rgb) * (.03 + 2.2 * toLight(color)) * lightFromBehind(n, edge) * (1 + .3 * first); // in their own colours: brighter hair, and not white
    if (ENABLE_RIM_LIGHT)
        light += toLight(_RimLightColor.rgb) * pow(edge, max(_RimLightRange, .1)) * _RimLightIntensity;
    if (ENABLE_FLOW_LIGHT)
        // Figures have no places in a picture of their own, so it lies around them in the world.
        light += toLight(_FlowLightColor.rgb * texture(_FlowLightTex, fract(vec2(world.x + world.z, world.y) * (1 + _FlowLightFactor.zw) + _FlowLightFactor.xy * eye.w)).rgb) * _FlowLightIntensity;
    if (!CAMERA_LIGHT)
        light = max(mix(vec3(dot(light, vec3(.3, .59, .11))), light, 1 + _FigureColors), 0);
    float back = fight * (1 - first) * ofLightFromBehind;
    light = mix(light, vec3(dot(light, vec3(.3, .59, .11))), .15 * back) * (1 - .2 * back);
    float shine = min(_ShineValue, 1);
    light += min(shine, .35) * (.05 + 1.6 * light * max(1 - max(max(light.r, light.g), light.b), 0)); // brighter, and still itself: dark colours most
    float struck = CAMERA_LIGHT ? 0 : smoothstep(ofFighters + .05, .9, shine); // warm, and plainest at its outline: nobody turns white under a blow
    light = mix(light * mix(vec3(1), vec3(1.2, 1, .82), struck), vec3(1, .27, .04), struck * .5 * smoothstep(.75, 1, edge));
    light = CAMERA_LIGHT ? light : keptInForm(light);
    light = mix(light, ambient(vec3(0, 1, 0)) * (.42 + .8 * dot(light, vec3(.3, .59, .11))), .85 * _Pale);
    return polish > 0 ? glint(light, n) : light;
}
