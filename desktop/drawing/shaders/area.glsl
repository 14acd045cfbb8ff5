#include view.glsl
#vertex
#include object.glsl
uniform vec4 tint;
uniform vec4 values; // the border's colour
out vec3 world;
out vec3 albedo;
out vec2 place;

void main() {
    int row = objectRow();
    world = toWorld(placement(row), position);
    albedo = mix(values.rgb, tint.rgb, color.r);
    place = position.xz;
    gl_Position = toScreen(world);
}
#fragment
#include light.glsl
in vec3 world;
in vec3 albedo;
in vec2 place;
out vec4 result;

// Large triangles of slightly different shades: ground that isn't quite even.
float facet(vec2 p) {
    p = vec2(p.x - p.y * 0.577, p.y * 1.155) / 11.0;
    vec2 cell = floor(p);
    vec2 inside = p - cell;
    return fract(sin(dot(cell + step(1.0, inside.x + inside.y) * 0.37, vec2(12.9898, 78.233))) * 43758.5453);
}

void main() {
    vec3 fromEye = world - eye.xyz;
    float distance = length(fromEye);
    vec3 c = albedo * (0.97 + 0.06 * facet(place)) * lightOn(world, vec3(0.0, 1.0, 0.0), dot(fromEye, ahead.xyz), true);
    result = vec4(inHaze(c, fromEye, distance), 1.0);
}
