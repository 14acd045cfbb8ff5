// Asphalt, kerbs and paving, dry or wet. A vertex colour's alpha says which: see StreetSurface.
#include view.glsl
#vertex
#include object.glsl
out vec3 world;
out vec4 paint;

void main() {
    world = toWorld(placement(objectRow()), position);
    paint = color;
    gl_Position = toScreen(world);
}
#fragment
#include light.glsl
#include noise.glsl
in vec3 world;
in vec4 paint;
out vec4 result;

const float slabSize = 0.9;

void main() {
    vec3 fromEye = world - eye.xyz;
    float distance = length(fromEye);
    float worn = patches(world.xz * 0.09);
    vec3 c = paint.rgb * (0.95 + 0.10 * worn);

    // Slabs lie in one grid all over the world, so pavements and forecourts that overlap can't be told apart.
    vec2 slab = world.xz / slabSize;
    vec2 pixel = fwidth(slab) + 0.001;
    vec2 joint = clamp((abs(fract(slab) - 0.5) - 0.475) / pixel + 0.5, 0.0, 1.0);
    float sharpness = clamp(1.0 - 2.2 * max(pixel.x, pixel.y), 0.0, 1.0);
    if (paint.a > 0.6 && paint.a < 0.9) c *= 1.0 + sharpness * (0.07 * hash(floor(slab)) - 0.02 - 0.13 * max(joint.x, joint.y));

    // Kerbs are flat, for the sake of the wheels: a dark side makes them stand.
    if (paint.a < 0.6) c *= mix(0.52, 1.0, smoothstep(0.20, 0.26, paint.a));

    c *= lightOn(world, vec3(0.0, 1.0, 0.0), dot(fromEye, ahead.xyz), true);
    float wet = groundLight.w;
    if (wet > 0.0) {
        float puddle = smoothstep(0.60, 0.68, 0.6 * worn + 0.4 * patches(world.zx * 0.31));
        float flatness = 1.0 - abs(fromEye.y) / distance;
        c = mix(c * (1.0 - 0.28 * wet), horizon.rgb, wet * flatness * flatness * flatness * (0.30 + 0.36 * puddle));
    }
    result = vec4(inHaze(c, fromEye, distance), 1.0);
}
