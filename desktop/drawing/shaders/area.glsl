#include view.glsl
#vertex
#include object.glsl
uniform vec4 tint;
uniform vec4 values; // the border's colour; w: the greatest depth of the water's surface in metres, or 1 for grass with soft patches
out vec3 world;
out vec3 albedo;
flat out float isGreen;

void main() {
    world = toWorld(placement(objectRow()), position);
#ifdef WATER
    // The surface is lowered along the line of sight. So the outline of the water stays at the edge of the ground.
    world += (world - eye.xyz) * color.g * values.w / max(eye.y - world.y, 0.5);
#endif
    albedo = mix(values.rgb, tint.rgb, color.r);
    isGreen = tint.g > tint.r ? 1.0 : 0.2;
    gl_Position = toScreen(world);
}
#fragment
uniform vec4 values;
#include light.glsl
#include noise.glsl
#include paving.glsl
uniform sampler2D groundPlan;
in vec3 world;
in vec3 albedo;
flat in float isGreen;
out vec4 result;

// Gives triangles slightly different shades, so that the ground looks uneven.
float facet(vec2 p) {
    p = vec2(p.x - p.y * 0.577, p.y * 1.155) / 3.5; // makes the triangles equilateral
    vec2 cell = floor(p);
    vec2 inside = p - cell;
    return hash(cell + step(1.0, inside.x + inside.y) * 17.0);
}

const vec3 pavement = vec3(0.749, 0.718, 0.663);

// Paves narrow strips and pointed ends of lawns. At a straight edge, half of the ground near by is paved; there it is clearly more.
vec3 pavedWhereNarrow(vec3 lawn, vec3 light, float paved, float distance) {
    float beyond = (paved - 0.60) / (fwidth(paved) + 0.0001);
    float worn = wear(world);
    vec3 paving = inRain(pavement * (0.95 + 0.10 * worn) * slabs(world) * light, world, worn, distance);
    return mix(lawn, paving, clamp(beyond + 0.5, 0.0, 1.0));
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
    // Alternates dry and green grass. The triangles make the edges between them irregular.
    float uneven = (facet(world.xz) - 0.5) * clamp(1.0 - distance / 120.0, 0.0, 1.0);
    float dry = patches(world.xz * 0.034) - 0.5 + 0.14 * uneven;
    dry = 0.5 * dry + clamp((abs(dry) - 0.15) * 40.0, 0.0, 1.0) * sign(dry) * 0.26;
    if (values.w > 0.0) dry = 0.5 * (patches(world.xz * 0.0085) - 0.5);
    vec3 c = albedo * (1.0 + dry * isGreen * vec3(0.40, 0.19, 0.10) + 0.07 * uneven) * light;
    // The edge of the plan isn't used, since the camera is rarely exactly in its middle.
    float paved = textureLod(groundPlan, (world.xz - plan.xy) * plan.z + 0.5, 0.0).r * clamp((0.47 - length(fromEye.xz) * plan.z) * 9.0, 0.0, 1.0);
    c = pavedWhereNarrow(c, light, paved, distance);
#endif
    result = vec4(inFog(c, fromEye, distance), 1.0);
}
