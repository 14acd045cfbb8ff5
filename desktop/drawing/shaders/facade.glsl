#include view.glsl
#vertex
#include object.glsl
uniform vec4 tint;
uniform vec4 values;

out vec3 world;
out vec3 facing;
out vec4 paint;   // a: 0 wall, 1 roof, 2 keeps it as it is
out vec4 at;      // metres along the wall, from the top, above the ground; the object's seed
out vec2 wall;    // metres from the wall's start, its length
flat out int isShaded;
flat out int hasOwnColor;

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
    hasOwnColor = int(own.w & 2u);

    if (normal.y > 0.3) {
        vec3 roof = seed * 7.0 - floor(seed * 7.0) > 0.5 ? vec3(0.690, 0.376, 0.235) : vec3(0.431, 0.439, 0.459);
        paint = color.rgb == vec3(1.0) ? vec4(roof, normal.y > 0.99 ? 1.0 : 2.0) : vec4(color.rgb, 2.0);
    } else {
        vec3 chosen = mix(walls[int(seed * 7.999)], values.rgb, values.rgb == vec3(0.0) ? 0.0 : 0.3);
        vec3 base = hasOwnColor != 0 ? bytesToColor(own.x).rgb : tint.a > 0.0 ? tint.rgb : chosen;
        paint = vec4(base * color.rgb, 0.0);
    }
    at = vec4(uv, position.y, seed);
    wall = uv2 * 256.0;
    gl_Position = toScreen(world);
}
#fragment
#include light.glsl
uniform vec4 values; // w: 0 low, 1 middle, 2 high house
in vec3 world;
in vec3 facing;
in vec4 paint;
in vec4 at;
in vec2 wall;
flat in int isShaded;
flat in int hasOwnColor;
out vec4 result;

const float bayWidth = 3.2;
const float floorHeight = 3.0;
const vec3 glassColor = vec3(0.110, 0.157, 0.212);

const vec3 signs[6] = vec3[](
    vec3(0.247, 0.490, 0.290), vec3(0.784, 0.282, 0.247), vec3(0.231, 0.498, 0.561),
    vec3(0.910, 0.640, 0.230), vec3(0.300, 0.330, 0.520), vec3(0.880, 0.870, 0.830));

float hash(vec3 p) {
    return fract(sin(dot(p, vec3(12.9898, 78.233, 37.719))) * 43758.5453);
}

// 1 inside the rectangle, with edges as wide as a pixel.
float box(vec2 p, vec2 low, vec2 high, vec2 pixel) {
    vec2 inside = clamp((p - low) / pixel + 0.5, 0.0, 1.0) * clamp((high - p) / pixel + 0.5, 0.0, 1.0);
    return inside.x * inside.y;
}

float line(float distance, float halfWidth, float pixel) {
    return clamp((halfWidth - distance) / pixel + 0.5, 0.0, 1.0);
}

// What stands behind a shop's window: things of all heights before a lit back wall.
vec3 shopInside(vec2 p, float number, float seed) {
    float column = floor(p.x / 0.38);
    float pick = hash(vec3(column, number, seed));
    vec3 inside = mix(vec3(0.30, 0.27, 0.22), glassColor, clamp((p.y - 0.5) / 1.3, 0.0, 1.0));
    bool isGoods = p.y > 2.55 - 0.95 * pick && fract(p.x / 0.38) > 0.12;
    return isGoods ? signs[int(pick * 5.99)] * 0.38 + 0.03 : inside;
}

void main() {
    vec3 fromEye = world - eye.xyz;
    float distance = length(fromEye);
    vec3 n = normalize(facing);
    vec3 light = lightOn(world, n, dot(fromEye, ahead.xyz), isShaded == 1);
    vec3 c = paint.rgb;
    vec3 lamp = vec3(0.0);
    float glow = 0.0;

    if (paint.a < 0.5) {
        float seed = floor(at.w * 997.0);
        bool isMeasured = wall.y > 0.0;
        float along = isMeasured ? wall.x : at.x;
        float bay = isMeasured ? wall.y / max(1.0, floor(wall.y / bayWidth)) : bayWidth;
        // A cut corner takes no metres of the wall but leads from the end of one to the start of the next.
        bool isBlind = isMeasured && (wall.y < 2.2 || fwidth(wall.x) > 2.0 * fwidth(at.x) + 0.0001);

        vec2 cell = vec2(along / bay, at.y / floorHeight);
        vec2 number = floor(cell);
        vec2 p = vec2((cell.x - number.x - 0.5) * bay + 0.5 * bayWidth, (cell.y - number.y) * floorHeight);
        vec2 pixel = max(vec2(fwidth(along), fwidth(at.y)), vec2(0.001));
        float pick = hash(vec3(number, seed));

        bool isShop = at.z < floorHeight && values.w > 0.5 && (hasOwnColor != 0 || fract(at.w * 29.3) < 0.55);
        bool isDoor = isShop && pick > 0.84;
        int look = isShop ? 4 : values.w > 1.5 && fract(at.w * 5.1) > 0.5 ? 5 : int(fract(at.w * 13.7) * 4.0);
        if (look == 1) p.x = 1.6 - abs(p.x - 1.6);
        vec2 low = look == 0 ? vec2(0.95, 0.65) : look == 1 ? vec2(0.45, 0.60) : look == 2 ? vec2(0.55, 0.70)
            : look == 3 ? vec2(1.00, 0.50) : isDoor ? vec2(1.05, 0.55) : look == 4 ? vec2(0.25, 0.55) : vec2(0.12, 0.45);
        vec2 high = look == 0 ? vec2(2.25, 2.25) : look == 1 ? vec2(1.30, 2.20) : look == 2 ? vec2(2.65, 2.15)
            : look == 3 ? vec2(2.20, 2.70) : isDoor ? vec2(2.15, 3.00) : look == 4 ? vec2(2.95, 2.70) : vec2(3.08, 2.75);
        float panes = look == 1 ? 1.0 : look == 2 ? 3.0 : 2.0;

        float frame = box(p, low - 0.11, high + 0.11, pixel);
        float glass = box(p, low, high, pixel);
        float part = (high.x - low.x) / panes;
        float toBar = abs(mod(p.x - low.x + 0.5 * part, part) - 0.5 * part);
        if (!isShop || isDoor) glass *= 1.0 - line(toBar, 0.03, pixel.x);
        if (isBlind) frame = glass = 0.0;

        bool isCurtained = pick > 0.8 && !isShop;
        vec3 pane = isCurtained ? vec3(0.851, 0.761, 0.478) : isShop && !isDoor ? shopInside(p, number.x, seed) : glassColor;
        // The reveal throws a narrow shadow on the pane.
        pane *= 1.0 - 0.45 * box(p, low, vec2(high.x, low.y + 0.12), pixel);
        pane += skyColor(reflect(fromEye / distance, n)) * (isCurtained ? 0.04 : 0.10);

        // A plinth, boards over shops, and a band under the eaves.
        if (!isShop) c *= 1.0 - 0.22 * line(at.z, 0.5, pixel.y);
        if (isShop && hasOwnColor == 0 && !isBlind)
            c = mix(c, signs[int(hash(vec3(floor(number.x / 2.0), seed, 3.0)) * 5.99)], box(p, vec2(-0.1, 0.06), vec2(3.3, 0.40), pixel) * step(0.35, hash(vec3(floor(number.x / 2.0), seed, 5.0))));
        c = mix(c, c * 1.12 + 0.07, frame);
        c = mix(c, pane, glass);
        c = mix(c, paint.rgb * 1.16 + 0.04, line(at.y, 0.34, pixel.y));

        glow = (pick > 0.6 || isShop ? glass : 0.0) * toSun.w;
        lamp = (isShop ? vec3(1.0, 0.86, 0.62) * (0.55 + 1.2 * c) : mix(vec3(1.0, 0.80, 0.46), vec3(0.80, 0.88, 1.0), step(0.92, pick)) * (0.6 + 0.6 * fract(pick * 17.0)));
    } else if (paint.a < 1.5) {
        // Sheets of roofing, none quite like the next.
        vec2 sheet = at.xy / vec2(2.0, 9.0) + 0.5;
        vec2 pixel = max(fwidth(at.xy), vec2(0.001));
        c *= 0.95 + 0.1 * hash(vec3(floor(sheet), at.w));
        c *= 1.0 - 0.14 * line(abs(fract(sheet.x) - 0.5) * 2.0, 0.05, pixel.x);
    }
    c = mix(c * light, lamp, glow);
    result = vec4(inHaze(c, fromEye, distance), 1.0);
}
