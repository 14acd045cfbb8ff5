// Draws raindrops that run down a window.
#include view.glsl
#vertex
#include object.glsl
out vec2 at;

void main() {
    at = uv;
    gl_Position = toScreen(toWorld(placement(objectRow()), position));
}
#fragment
uniform vec4 values; // strength, speed
in vec2 at;
out vec4 result;

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }

// Draws a drop in some cells of a grid, whose columns move down at different speeds. Returns how much of the pixel is covered, and its
// brightness.
vec2 drops(vec2 p, float size, float pace) {
    p /= size;
    p.y += ahead.w * pace * (0.5 + hash(vec2(floor(p.x), 3.0)));
    vec2 cell = floor(p);
    vec2 middle = 0.3 + 0.4 * vec2(hash(cell + 17.0), hash(cell + 41.0));
    float radius = 0.10 + 0.12 * hash(cell + 5.0);
    vec2 inside = (p - cell - middle) * vec2(1.0, 0.75) / radius;
    float away = length(inside);
    float cover = hash(cell) < values.x * 0.55 ? 1.0 - smoothstep(0.8, 1.0, away) : 0.0;
    // A drop works like a lens: it is clear in the middle, shows the bright sky below and the dark ground above.
    return cover * vec2(0.2 + 0.8 * away * away, clamp(0.55 - inside.y, 0.0, 1.0));
}

void main() {
    vec2 wet = max(drops(at, 0.03, 0.15 + values.y), drops(at + 7.0, 0.065, 0.6 + values.y * 8.0));
    if (wet.x < 0.02) discard;
    result = vec4((horizon.rgb + 0.2) * (0.2 + 0.8 * wet.y), wet.x * 0.6);
}
