#include view.glsl
#vertex
#include object.glsl
uniform vec4 tint;
uniform vec4 values;

out vec3 world;
out vec3 facing;
out vec4 paint;   // a: 1 keeps it as it is
out vec4 at;      // metres along the wall, from the top, above the ground; the object's seed
flat out int isShaded;

const vec3 walls[8] = vec3[](
    vec3(0.353, 0.400, 0.447), vec3(0.690, 0.541, 0.549), vec3(0.788, 0.773, 0.753), vec3(0.490, 0.541, 0.447),
    vec3(0.663, 0.384, 0.247), vec3(0.780, 0.604, 0.294), vec3(0.561, 0.541, 0.518), vec3(0.435, 0.498, 0.561));

void main() {
    int row = objectRow();
    Placement p = placement(row);
    uvec4 own = texelFetch(objects, row + 3);
    float seed = uintBitsToFloat(own.z);
    world = toWorld(p, position);
    facing = normalize(turned(p, normal.xyz));
    isShaded = (own.w & 1u) == 0u ? 1 : 0;

    if (normal.y > 0.3) {
        vec3 roof = seed * 7.0 - floor(seed * 7.0) > 0.5 ? vec3(0.690, 0.376, 0.235) : vec3(0.431, 0.439, 0.459);
        paint = vec4(color.rgb == vec3(1.0) ? roof : color.rgb, 1.0);
    } else {
        vec3 wall = (own.w & 2u) != 0u ? bytesToColor(own.x).rgb : tint.a > 0.0 ? tint.rgb : walls[int(seed * 7.999)];
        paint = vec4(wall * color.rgb, 0.0);
    }
    at = vec4(uv, position.y, seed);
    gl_Position = toScreen(world);
}
#fragment
#include light.glsl
uniform vec4 values; // x: 0 low, 1 middle, 2 high house
in vec3 world;
in vec3 facing;
in vec4 paint;
in vec4 at;
flat in int isShaded;
out vec4 result;

const float bayWidth = 3.2;
const float floorHeight = 3.0;

float hash(vec3 p) {
    return fract(sin(dot(p, vec3(12.9898, 78.233, 37.719))) * 43758.5453);
}

// 1 inside the rectangle, with edges as wide as a pixel.
float box(vec2 p, vec2 low, vec2 high, vec2 pixel) {
    vec2 inside = clamp((p - low) / pixel + 0.5, 0.0, 1.0) * clamp((high - p) / pixel + 0.5, 0.0, 1.0);
    return inside.x * inside.y;
}

void main() {
    vec3 fromEye = world - eye.xyz;
    float distance = length(fromEye);
    vec3 n = normalize(facing);
    vec3 light = lightOn(world, n, dot(fromEye, ahead.xyz), isShaded == 1);
    vec3 c = paint.rgb;
    float glow = 0.0;

    if (paint.a < 0.5) {
        bool isGroundFloor = at.z < floorHeight && values.x > 0.5;
        vec2 cell = vec2(at.x / bayWidth, at.y / floorHeight);
        vec2 number = floor(cell);
        vec2 p = (cell - number) * vec2(bayWidth, floorHeight);
        vec2 pixel = max(fwidth(at.xy), vec2(0.001));
        vec2 low = isGroundFloor ? vec2(0.25, 0.55) : vec2(0.95, 0.65);
        vec2 high = isGroundFloor ? vec2(2.95, 2.75) : vec2(2.25, 2.25);

        float frame = box(p, low - 0.11, high + 0.11, pixel);
        float glass = box(p, low, high, pixel);
        float pick = hash(vec3(number, floor(at.w * 997.0)));
        bool isLitAtDay = pick > 0.8;
        bool isLitAtNight = pick > 0.6 || isGroundFloor;
        vec3 pane = isLitAtDay && !isGroundFloor ? vec3(0.851, 0.761, 0.478) : vec3(0.110, 0.157, 0.212);

        // The reveal throws a narrow shadow on the pane.
        pane *= 1.0 - 0.45 * box(p, low, vec2(high.x, low.y + 0.12), pixel);
        vec3 mirrored = reflect(fromEye / distance, n);
        pane += skyColor(mirrored) * (isLitAtDay ? 0.04 : 0.10);
        c = mix(c, c * 1.12 + 0.07, frame);
        c = mix(c, pane, glass);

        float band = clamp((0.34 - at.y) / pixel.y + 0.5, 0.0, 1.0);
        c = mix(c, paint.rgb * 1.16 + 0.04, band);
        glow = isLitAtNight ? glass * toSun.w : 0.0;
    }
    c *= light;
    c = mix(c, vec3(1.0, 0.80, 0.46) * 1.15, glow);
    result = vec4(inHaze(c, fromEye, distance), 1.0);
}
