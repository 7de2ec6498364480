// What all shaders of a camera share: see FrameValues.
layout(std140) uniform Frame {
    mat4 toClip;
    mat4 toShadow;
    vec4 eye;           // where the camera is; w: game seconds
    vec4 eyeRight;
    vec4 eyeUp;
    vec4 eyeForward;
    vec4 lens;          // half the picture's width and height at distance 1; z: 1 when it is the same at every distance
    vec4 sunDirection;  // towards the sun; w: strength of its shadows
    vec4 sunColor;
    vec4 skyLight;      // what comes from above, from the sides and from below
    vec4 sideLight;
    vec4 groundLight;
    vec4 fogColor;      // w: density of the thickening fog
    vec4 fogRange;      // where it starts, 1 / its length, share of the even and of the thickening fog
    vec4 heightFogColor;
    vec4 heightFog;     // distance where it starts, 1 / its length, height where it starts, 1 / its length
    vec4 lightmapScale; // factor, addition, size of a shadow pixel
    vec4 lampLight;     // w: 1 when lightmaps tell how much of lamps, sky and sun reaches a place, 0 when they hold finished light
    vec4 aroundPlace;   // from x and z in the world to the lightmap of the ground; 0 without one
    vec4 followed;      // whom the eye follows, and how much around them is kept free; w: 0 for nobody
    vec4 reach;         // the nearest and the farthest that is drawn
};

// How far along the view something is whose depth was kept.
float distanceOf(float depth) { return 1 / mix(1 / reach.x, 1 / reach.y, depth); }
