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

// Flat layers lie at one height: the higher ones move a little towards the eye, which changes nothing but their depth.
// Measured from the eye, numbers stay small: a kilometre from the origin rounding would mix up layers that lie millimetres apart.
vec4 layerToScreen(vec3 world, float layer) {
    vec3 away = world - eye.xyz;
    vec3 nearer = eye.w > 0.5 ? away - ahead.xyz * layer * 0.05 : away * (1.0 - layer * 0.0004);
    return viewProjection * vec4(nearer, 0.0) + eyeOnScreen;
}

vec3 skyColor(vec3 direction) {
    float up = clamp(direction.y * 1.5, 0.0, 1.0);
    return mix(horizon.rgb, skyTop.rgb, up * (2.0 - up));
}
