name: Vela/Effect/LensFlareCreate

[pass]
over: screen
blend: One One

[fragment]
uniform sampler2D _MainTex;
uniform vec4 colorA = vec4(0, 0, 0, 0);
uniform vec4 colorB = vec4(0, 0, 0, 0);
uniform vec4 colorC = vec4(0, 0, 0, 0);
uniform vec4 colorD = vec4(0, 0, 0, 0);

// What shines is seen again on the other side of the middle, in several sizes.
vec3 ghost(float size) { return texture(_MainTex, (uv - .5) * size + .5).rgb; }

vec4 shade() { return vec4(ghost(-.85) * colorA.rgb + ghost(-1.45) * colorB.rgb + ghost(-2.55) * colorC.rgb + ghost(-4.15) * colorD.rgb, 0); }
