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
    float across = paint.a * 8.0, perPixel = 1.0 / (fwidth(across) + 0.0001);
    if (across > 3.86 && across < 7.0) c *= 1.0 + sharpness * (0.07 * hash(floor(slab)) - 0.02 - 0.13 * max(joint.x, joint.y));

    // The edge line and the kerb, which is flat for the sake of the wheels: a dark side makes it stand.
    vec3 halfWidths = vec3(0.06, 0.11, 0.11);
    vec3 stripes = clamp((halfWidths - abs(across - vec3(3.22, 3.53, 3.75))) * perPixel + 0.5, vec3(0.0), min(2.0 * halfWidths * perPixel, 1.0));
    c = mix(c, vec3(0.93), stripes.x) * (1.0 - 0.42 * stripes.y + 0.14 * stripes.z);

    c *= lightOn(world, vec3(0.0, 1.0, 0.0), dot(fromEye, ahead.xyz), true);
    float wet = groundLight.w;
    if (wet > 0.0) {
        float puddle = smoothstep(0.52, 0.72, 0.6 * worn + 0.4 * patches(world.zx * 0.31));
        float flatness = 1.0 - abs(fromEye.y) / distance;
        c = mix(c * (1.0 - 0.28 * wet), horizon.rgb, wet * flatness * flatness * flatness * (0.34 + 0.30 * puddle));
    }
    result = vec4(inHaze(c, fromEye, distance), 1.0);
}
