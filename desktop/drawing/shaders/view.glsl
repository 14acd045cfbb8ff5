layout(std140) uniform View {
    mat4 viewProjection;
    mat4 shadowMatrix[3];
    vec4 eye;        // w: 1 for an orthographic camera
    vec4 ahead;      // the direction of view; w: game time in seconds
    vec4 toSun;      // w: strength of the lamps, 0 to 1
    vec4 sun;        // w: size of a pixel of the first shadow map, in metres
    vec4 skyLight;   // w: night, 0 to 1
    vec4 groundLight; // w: cloudiness, 0 to 1; streets get wet with it
    vec4 skyTop;     // w: distance at which fog begins
    vec4 horizon;    // w: 3 / the distance from there to where it hides 95 %
    vec4 shadowEnds; // distances up to which the shadow maps are used
    vec4 eyeOnScreen; // the eye after viewProjection
    vec4 plan;       // the ground plan: x and z of its middle, 1 / its size
};

// All flat layers lie at the same height. Higher ones are moved a little towards the eye, which changes only their depth, so they are drawn
// on top.
// Positions are relative to the eye, since rounding errors of large numbers would mix up the layers.
vec4 layerToScreen(vec3 world, float layer) {
    vec3 away = world - eye.xyz;
    vec3 nearer = eye.w > 0.5 ? away - ahead.xyz * layer * 0.05 : away * (1.0 - layer * 0.0004);
    return viewProjection * vec4(nearer, 0.0) + eyeOnScreen;
}

vec3 skyColor(vec3 direction) {
    float up = clamp(direction.y * 1.5, 0.0, 1.0);
    return mix(horizon.rgb, skyTop.rgb, up * (2.0 - up));
}
