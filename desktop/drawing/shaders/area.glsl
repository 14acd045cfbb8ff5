#include view.glsl
#vertex
#include object.glsl
uniform vec4 tint;
uniform vec4 values; // the border's colour
out vec3 world;
out vec3 albedo;

void main() {
    world = toWorld(placement(objectRow()), position);
    albedo = mix(values.rgb, tint.rgb, color.r);
    gl_Position = toScreen(world);
}
#fragment
#include light.glsl
#include noise.glsl
in vec3 world;
in vec3 albedo;
out vec4 result;

// Triangles of slightly different shades: ground that isn't quite even.
float facet(vec2 p) {
    p = vec2(p.x - p.y * 0.577, p.y * 1.155) / 3.5;
    vec2 cell = floor(p);
    vec2 inside = p - cell;
    return hash(cell + step(1.0, inside.x + inside.y) * 17.0);
}

void main() {
    vec3 fromEye = world - eye.xyz;
    float distance = length(fromEye);
    vec3 light = lightOn(world, vec3(0.0, 1.0, 0.0), dot(fromEye, ahead.xyz), true);
#ifdef WATER
    vec2 drift = vec2(ahead.w * 0.05, 0.0);
    vec2 slope = vec2(patches(world.xz * 0.13 + drift), patches(world.zx * 0.37 - drift)) - 0.5;
    vec3 mirrored = reflect(fromEye / distance, normalize(vec3(slope.x, 5.0 + distance * 0.12, slope.y)));
    float flatness = 1.0 - abs(mirrored.y);
    vec3 c = mix(albedo * light, skyColor(abs(mirrored)), 0.16 + 0.46 * flatness * flatness * flatness);
    c += sun.rgb * 0.004 / (1.005 - dot(mirrored, toSun.xyz));
#else
    float dry = patches(world.xz * 0.021) - 0.5;
    float uneven = (facet(world.xz) - 0.5) * clamp(1.0 - distance / 120.0, 0.0, 1.0);
    vec3 c = albedo * (1.0 + dry * vec3(0.34, 0.16, 0.10) + 0.06 * uneven) * light;
#endif
    result = vec4(inHaze(c, fromEye, distance), 1.0);
}
