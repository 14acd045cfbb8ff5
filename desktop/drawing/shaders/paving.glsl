// Functions for streets and for narrow lawns that are paved. They need noise.glsl.
const float slabSize = 0.9;

float wear(vec3 world) {
    return patches(world.xz * 0.09);
}

// All slabs lie in one grid, so that the edges of overlapping pavements aren't visible.
float slabs(vec3 world) {
    vec2 slab = world.xz / slabSize;
    vec2 pixel = fwidth(slab) + 0.001;
    vec2 joint = clamp((abs(fract(slab) - 0.5) - 0.475) / pixel + 0.5, 0.0, 1.0);
    float sharpness = clamp(1.0 - 2.2 * max(pixel.x, pixel.y), 0.0, 1.0);
    return 1.0 + sharpness * (0.07 * hash(floor(slab)) - 0.02 - 0.13 * max(joint.x, joint.y));
}

vec3 inRain(vec3 c, vec3 world, float worn, float distance) {
    float wet = groundLight.w;
    if (wet <= 0.0) return c;
    float puddle = smoothstep(0.52, 0.72, 0.6 * worn + 0.4 * patches(world.zx * 0.31));
    float flatness = 1.0 - abs(world.y - eye.y) / distance;
    return mix(c * (1.0 - 0.28 * wet), horizon.rgb, wet * flatness * flatness * flatness * (0.34 + 0.30 * puddle));
}
