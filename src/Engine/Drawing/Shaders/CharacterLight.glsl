// How figures are lit: like everything else, with a bright rim, and with the lights that effects lay over them.
uniform vec4 _RimColor = vec4(1, .86, .74, 1);
uniform float _RimPower = 4;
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
uniform vec4 _CameraAmbientColor = vec4(1, 1, 1, 1);
uniform vec4 _CameraDiffuseColor = vec4(1, 1, 1, 1);
uniform vec4 _CameraLightColor = vec4(1, 1, 1, 1);
uniform float _CameraLightIntensity = 1;
uniform vec4 _CameraLightDir = vec4(.3, -.5, .8, 0);

vec3 characterLight(vec3 color) {
    vec3 n = faceNormal();
    float edge = 1 - max(dot(n, normalize(eye.xyz - world)), 0);
    vec3 light = toLight(color);
    if (CAMERA_LIGHT) {
        float front = max(dot(n, -normalize(_CameraLightDir.xyz)), 0);
        light *= toLight(_CameraAmbientColor.rgb) * .45 + toLight(_CameraDiffuseColor.rgb * _CameraLightColor.rgb) * front * _CameraLightIntensity * .8;
    } else {
        light *= lightOn(n);
    }
    light += toLight(_RimColor.rgb) * pow(edge, _RimPower) * .35 * (.5 + .5 * n.y);
    if (ENABLE_RIM_LIGHT)
        light += toLight(_RimLightColor.rgb) * pow(edge, max(_RimLightRange, .1)) * _RimLightIntensity;
    if (ENABLE_FLOW_LIGHT)
        light += toLight(_FlowLightColor.rgb * texture(_FlowLightTex, uv.xy * (1 + _FlowLightFactor.zw) + _FlowLightFactor.xy * eye.w).rgb) * _FlowLightIntensity;
    return light + _ShineValue;
}
