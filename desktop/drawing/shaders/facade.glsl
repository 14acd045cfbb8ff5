// Draws walls with windows, shutters, shop fronts and gates. The house's seed selects colours and style.
#include view.glsl
#vertex
#include object.glsl
uniform vec4 tint;
uniform vec4 values; // the city's tint; w: 0 for a low, 1 for a middle, 2 for a high house

out vec3 world;
out vec4 at;            // metres: texture coordinate along the wall, from the top, above the ground, from the wall's start
flat out vec4 facing;   // the wall's direction; w: 1 if it receives shadows
flat out vec4 paint;    // a: 0 for a wall, 1 for a flat roof, 2 for a plain colour
flat out vec4 accent;   // the colour of shutters and panels; a: the style
flat out vec4 opening;  // a window's corners, in metres from the middle of its bay and the top of its floor
flat out vec4 house;    // seed, length of the wall, width of a bay, 1 if there are shops

const vec3 walls[12] = vec3[](
    vec3(0.91, 0.84, 0.69), vec3(0.85, 0.62, 0.36), vec3(0.78, 0.45, 0.34), vec3(0.84, 0.62, 0.60),
    vec3(0.62, 0.71, 0.56), vec3(0.56, 0.67, 0.77), vec3(0.92, 0.90, 0.85), vec3(0.68, 0.39, 0.29),
    vec3(0.91, 0.76, 0.42), vec3(0.80, 0.78, 0.75), vec3(0.53, 0.71, 0.68), vec3(0.76, 0.66, 0.54));
const vec3 accents[4] = vec3[](vec3(0.22, 0.43, 0.35), vec3(0.27, 0.42, 0.58), vec3(0.62, 0.32, 0.23), vec3(0.45, 0.33, 0.25));

// The windows for each style: plain, pairs, wide, tall with shutters, a glass front.
const vec4 openings[5] = vec4[](
    vec4(-0.65, 0.65, 0.65, 2.20), vec4(0.28, 0.65, 1.05, 2.20), vec4(-1.05, 0.70, 1.05, 2.10),
    vec4(-0.52, 0.55, 0.52, 2.55), vec4(-1.52, 0.50, 1.52, 2.92));

void main() {
    int row = objectRow();
    Placement p = placement(row);
    uvec4 own = texelFetch(objects, row + 3);
    float seed = uintBitsToFloat(own.z);
    bool hasOwnColor = (own.w & 2u) != 0u;
    world = toWorld(p, position);
    facing = vec4(normalize(turned(p, normal.xyz)), (own.w & 1u) == 0u ? 1.0 : 0.0);

    if (normal.y > 0.3) {
        vec3 roof = fract(seed * 7.0) > 0.5 ? vec3(0.690, 0.376, 0.235) : vec3(0.50, 0.51, 0.53);
#ifdef HALL
        roof = vec3(0.58, 0.61, 0.64);
#endif
        paint = color.rgb == vec3(1.0) ? vec4(roof, normal.y > 0.99 ? 1.0 : 2.0) : vec4(color.rgb, 2.0);
    } else {
        vec3 chosen = mix(walls[int(seed * 11.999)], values.rgb, values.rgb == vec3(0.0) ? 0.0 : 0.18);
#ifdef HALL
        chosen = mix(chosen, vec3(0.76, 0.79, 0.82), 0.75);
#endif
        paint = vec4((hasOwnColor ? bytesToColor(own.x).rgb : tint.a > 0.0 ? tint.rgb : chosen) * color.rgb, 0.0);
    }

    vec2 wall = uv2 * 256.0;
    // Fractions of large multiples of the seed serve as further random numbers.
    float rare = fract(seed * 51.7);
    int style = values.w > 1.5 && rare > 0.72 ? 4 : int(fract(seed * 137.3) * 3.999);
    accent = vec4(accents[int(fract(seed * 291.1) * (style == 4 ? 1.999 : 3.999))], float(style));
    opening = openings[style];
    house = vec4(floor(seed * 997.0), wall.y, wall.y > 0.0 ? wall.y / max(1.0, floor(wall.y / 3.2)) : 3.2, values.w > 0.5 && color.a > 0.0 ? 1.0 : 0.0);
    at = vec4(uv, position.y, wall.y > 0.0 ? wall.x : uv.x);
    gl_Position = toScreen(world);
}
#fragment
#include light.glsl
#include noise.glsl
uniform vec4 values;
in vec3 world;
in vec4 at;
flat in vec4 facing;
flat in vec4 paint;
flat in vec4 accent;
flat in vec4 opening;
flat in vec4 house;
out vec4 result;

const float floorHeight = 3.0;
const vec3 darkGlass = vec3(0.11, 0.16, 0.22), stone = vec3(0.93, 0.91, 0.86), lampLight = vec3(1.0, 0.80, 0.48);

// A piece of wall with one window: one bay of one floor.
struct Bay {
    vec2 number;
    vec2 p;        // metres from the bay's middle and from its top
    vec2 perPixel; // pixels per metre
    float pick;    // a random number from 0 to 1
};

// Returns 1 inside the rectangle and 0 outside, with soft edges of one pixel.
float box(Bay bay, vec4 corners) {
    vec2 inside = clamp(min(bay.p - corners.xy, corners.zw - bay.p) * bay.perPixel + 0.5, 0.0, 1.0);
    return inside.x * inside.y;
}

// Returns 1 on the line and 0 beside it. A line thinner than a pixel fades out.
float line(float distance, float halfWidth, float perPixel) {
    return clamp((halfWidth - abs(distance)) * perPixel + 0.5, 0.0, min(2.0 * halfWidth * perPixel, 1.0));
}

vec3 gaudy(float pick) {
    return 0.22 + 0.55 * abs(fract(pick + vec3(0.0, 0.36, 0.60)) * 2.0 - 1.0) * vec3(1.1, 0.8, 0.8);
}

// Draws a bay of a floor with flats. Returns the wall's colour; "pane" is the window's colour, and "glass" its share of the pixel.
vec3 rooms(Bay bay, out vec3 pane, out float glass) {
    int style = int(accent.a);
    vec3 c = paint.rgb;
    if (style == 1) bay.p.x = abs(bay.p.x);

    // High houses have columns of coloured panels between some of their windows.
    bool hasPanels = values.w > 1.5 && fract(bay.number.x * 0.25 + house.x * 0.125) < 0.45;
    c = mix(c, mix(accent.rgb, c, 0.35), style == 4 ? 0.8 : hasPanels ? line(bay.p.x, 1.35, bay.perPixel.x) : 0.0);
    c = mix(c, stone, 0.35 * line(bay.p.y - 0.08, 0.08, bay.perPixel.y));
    if (style == 3) c = mix(c, accent.rgb, box(bay, opening + vec4(-0.58, 0.0, 0.58, 0.0)));
    c *= 1.0 - 0.25 * box(bay, opening + vec4(-0.14, 0.5, 0.14, 0.28));
    c = mix(c, stone, box(bay, opening + vec4(-0.09, -0.09, 0.09, 0.15)) * (style == 4 ? 0.3 : 0.85));

    glass = box(bay, opening) * (1.0 - line(style == 2 ? abs(bay.p.x) - 0.4 : bay.p.x, 0.035, bay.perPixel.x));
    float down = (bay.p.y - opening.y) / (opening.w - opening.y);
    bool isCurtained = style < 4 && down < bay.pick * 3.0 - 1.9;
    pane = isCurtained ? vec3(0.80, 0.73, 0.56) : style == 4 ? accent.rgb * vec3(0.45, 0.75, 0.95) + 0.06 * bay.pick : darkGlass + 0.07 * bay.pick;
    pane *= down < 0.1 ? 0.6 : 1.0;
    return c;
}

// Draws a bay of the ground floor with shops: a sign for every two bays, some doors, and goods behind the windows.
vec3 shops(Bay bay, out vec3 pane, out float glass) {
    float shop = hash(vec2(floor(bay.number.x * 0.5), house.x));
    bool isDoor = bay.pick > 0.75;
    vec4 window = isDoor ? vec4(-0.75, 0.80, 0.75, 2.92) : vec4(-1.30, 0.80, 1.30, 2.60);
    vec3 c = mix(paint.rgb, stone * 0.8, 0.5);
    c = mix(c, gaudy(shop) * 0.55, box(bay, window + vec4(-0.1, -0.1, 0.1, 0.4)));
    c = mix(c, gaudy(shop), box(bay, vec4(-1.5, 0.14, 1.5, 0.62)));
    float column = floor(bay.p.x * 3.6), thing = hash(vec2(column + bay.number.x * 13.0, house.x));
    float isThing = line(fract(bay.p.x * 3.6) - 0.5, 0.36, bay.perPixel.x / 3.6);
    c = mix(c, stone, box(bay, vec4(-1.11, 0.27 + 0.06 * step(0.4, thing), 1.11, 0.50)) * isThing * step(0.15, thing));

    glass = box(bay, window) * (isDoor ? 1.0 - line(bay.p.x, 0.04, bay.perPixel.x) : 1.0);
    pane = mix(vec3(0.50, 0.43, 0.32), darkGlass * 1.4, clamp((bay.p.y - 0.7) * 0.8, 0.0, 1.0));
    if (!isDoor && bay.p.y > 2.65 - 0.8 * thing) pane = mix(pane, gaudy(thing * 7.0) * 0.7, isThing * 0.8);
    return c;
}

// Draws the wall of a warehouse: sheet metal with a coloured band, a row of windows under the roof, and gates for trucks.
vec3 hall(Bay bay, out vec3 pane, out float glass) {
    vec3 c = mix(paint.rgb, accent.rgb * 1.25, line(at.y, 1.3, bay.perPixel.y));
    c *= 1.0 - 0.14 * line(fract(bay.p.x * 1.5) - 0.5, 0.15, bay.perPixel.x / 1.5);
    glass = bay.number.y == 0.0 ? box(bay, vec4(-1.4, 1.7, 1.4, 2.6)) : 0.0;
    pane = darkGlass * 1.5;
    float hasGate = step(abs(mod(bay.number.x, 5.0) - 2.5), 1.0) * step(3.0, at.y);
    float aside = mod(at.w, 5.0 * house.z) - 3.0 * house.z;
    c = mix(c, vec3(0.90, 0.72, 0.20), hasGate * line(aside, 2.3, bay.perPixel.x) * line(at.z, 4.4, bay.perPixel.y));
    vec3 slats = accent.rgb * (1.1 - 0.25 * line(fract(at.z * 2.0) - 0.5, 0.1, bay.perPixel.y * 0.5));
    return mix(c, slats, hasGate * line(aside, 2.1, bay.perPixel.x) * line(at.z, 4.2, bay.perPixel.y));
}

void main() {
    vec3 fromEye = world - eye.xyz;
    float distance = length(fromEye);
    vec3 light = lightOn(world, facing.xyz, dot(fromEye, ahead.xyz), facing.w > 0.5);
    vec3 pixel = max(fwidth(at.wyx), vec3(0.001));
    vec3 c = paint.rgb * light;

    if (paint.a < 0.5) {
        vec2 cell = vec2(at.w / house.z, at.y / floorHeight), number = floor(cell);
        Bay bay = Bay(number, (cell - number - vec2(0.5, 0.0)) * vec2(house.z, floorHeight), 1.0 / pixel.xy, hash(number * 7.0 + house.x));
        bool isShop = at.z < floorHeight && house.w > 0.5;
        vec3 pane;
        float glass;
#ifdef HALL
        c = hall(bay, pane, glass);
#else
        if (isShop) c = shops(bay, pane, glass);
        else c = rooms(bay, pane, glass);
#endif

        // Very short walls and cut-off corners get no windows.
        bool isBlind = house.y > 0.0 && (house.y < 2.2 || pixel.x > 2.0 * pixel.z);
        if (isBlind) c = paint.rgb;
        if (isBlind) glass = 0.0;

        // Draws the base of the wall and a band below the roof, and darkens the wall near the ground.
        c *= (1.0 - 0.25 * line(at.z, 0.4, bay.perPixel.y)) * min(0.86 + 0.03 * at.z, 1.0);
        c = mix(c, mix(paint.rgb, stone, 0.55), line(at.y, 0.34, bay.perPixel.y));

        // Windows reflect the sky, most of all when seen from the side. At night, some are lit from inside.
        float aslant = 1.0 - abs(dot(fromEye, facing.xyz)) / distance;
        vec3 sky = mix(horizon.rgb, skyTop.rgb, 0.25 + 0.2 * bay.p.y);
        vec3 inside = pane;
        pane = mix(pane * light, sky, (isShop ? 0.06 : accent.a == 4.0 ? 0.30 : 0.16) + 0.30 * aslant * aslant);
        float chance = fract(bay.pick * 17.0);
        vec3 lamp = isShop ? lampLight * 0.45 + inside * vec3(1.2, 1.1, 0.8)
            : (chance < 0.05 ? vec3(0.75, 0.86, 1.0) : lampLight) * (0.62 + chance * 1.2 - 0.06 * bay.p.y);
        pane = mix(pane, lamp, isShop || chance < 0.4 ? toSun.w : 0.0);
        c = mix(c * (light + (isShop ? 0.3 * skyLight.w : 0.0)), pane, glass);
    } else if (paint.a < 1.5) {
        // Each sheet of the roof has a slightly different shade.
        c *= 0.95 + 0.1 * hash(floor(at.xy / vec2(2.0, 9.0)));
    }
    result = vec4(inFog(c, fromEye, distance), 1.0);
}
