layout(std140) uniform View {
    mat4 viewProjection;
    mat4 shadowMatrix[3];
    vec4 eye;        // w: 1 when every ray is parallel
    vec4 ahead;      // w: seconds
    vec4 toSun;      // w: how strongly lamps shine, 0 to 1
    vec4 sun;        // w: metres that a texel of the first shadow map covers
    vec4 skyLight;   // w: night, 0 to 1
    vec4 groundLight; // w: 0 under a clear sky, 1 in rain
    vec4 skyTop;     // w: where haze begins
    vec4 horizon;    // w: 1 / its length
    vec4 shadowEnds; // metres ahead
    vec4 eyeOnScreen; // where viewProjection takes the eye
    vec4 plan;       // the ground plan: x and z of its middle, 1 / its size
};

vec3 skyColor(vec3 direction) {
    float up = clamp(direction.y * 1.5, 0.0, 1.0);
    return mix(horizon.rgb, skyTop.rgb, up * (2.0 - up));
}
