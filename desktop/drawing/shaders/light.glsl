// Calculates sunlight with shadow, light from the sky and the ground, and fog.
uniform sampler2DArrayShadow shadowMap;

// How far the filter below reaches from its middle, in pixels of the shadow map. The smoothing by the hardware is included.
#if SHADOW_TAPS == 1
#define SHADOW_REACH 1.5
#elif SHADOW_TAPS == 4
#define SHADOW_REACH 2.5
#else
#define SHADOW_REACH 3.3
#endif

float shadowTap(vec3 p, float layer, vec2 step) {
    return texture(shadowMap, vec4(p.xy + step, layer, p.z));
}

float sunShare(vec3 world, vec3 normal, float depth) {
#ifdef NO_SHADOW
    return 1.0;
#else
    if (depth > shadowEnds[SHADOW_MAPS - 1]) return 1.0;
    int layer = 0;
    float texelMetres = sun.w;
#if SHADOW_MAPS > 1
    while (layer < SHADOW_MAPS - 1 && depth > shadowEnds[layer]) layer++;
    texelMetres *= shadowMatrix[0][0][0] == 0.0 ? 1.0 : length(vec3(shadowMatrix[0][0][0], shadowMatrix[0][1][0], shadowMatrix[0][2][0]))
        / length(vec3(shadowMatrix[layer][0][0], shadowMatrix[layer][1][0], shadowMatrix[layer][2][0]));
#endif
    // The point is moved off the surface, farther on a slope. Otherwise the surface would cast a shadow on itself.
    float facing = dot(normal, toSun.xyz);
    float offset = 0.4 + SHADOW_REACH * sqrt(max(1.0 - facing * facing, 0.0));
    vec3 p = (shadowMatrix[layer] * vec4(world + normal * texelMetres * offset, 1.0)).xyz;
    float texel = 1.0 / float(textureSize(shadowMap, 0).x);
    float lit = 0.0;
#if SHADOW_TAPS == 1
    lit = shadowTap(p, float(layer), vec2(0.0));
#elif SHADOW_TAPS == 4
    lit += shadowTap(p, float(layer), vec2(-0.4, -0.9) * texel) + shadowTap(p, float(layer), vec2(0.9, -0.4) * texel);
    lit += shadowTap(p, float(layer), vec2(0.4, 0.9) * texel) + shadowTap(p, float(layer), vec2(-0.9, 0.4) * texel);
    lit *= 0.25;
#else
    for (int x = -1; x <= 1; x++)
        for (int y = -1; y <= 1; y++) lit += shadowTap(p, float(layer), vec2(x, y) * 1.25 * texel);
    lit /= 9.0;
#endif
    return mix(lit, 1.0, smoothstep(0.85, 1.0, depth / shadowEnds[SHADOW_MAPS - 1]));
#endif
}

// The light from sky and ground. Walls get a little extra that depends on their direction, so that corners stay visible in the shade.
vec3 skyShare(vec3 normal) {
    return mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5) * (1.2 - 0.2 * abs(normal.y) + dot(normal.xz, vec2(0.07, 0.04)));
}

// The light of all lamps and windows of a street at night. It gets weaker with the height above the ground.
vec3 streetGlow(float height) {
    return vec3(0.17, 0.11, 0.03) * skyLight.w * clamp(1.0 - height / 14.0, 0.0, 1.0);
}

vec3 lightOn(vec3 world, vec3 normal, float depth, bool isShaded) {
    float facing = max(dot(normal, toSun.xyz), 0.0);
    if (facing > 0.0 && isShaded) facing *= sunShare(world, normal, depth);
    return skyShare(normal) + streetGlow(world.y) + sun.rgb * facing;
}

vec3 inFog(vec3 color, vec3 fromEye, float distance) {
    // Fog is thin for a long distance and then thickens quickly. Near objects stay clear, and new objects at the edge of the city appear
    // unnoticed.
    float share = max(distance - skyTop.w, 0.0) * horizon.w;
    float thickness = 1.0 - exp(-share * share / 3.0);
    return mix(color, skyColor(fromEye / distance), thickness);
}
