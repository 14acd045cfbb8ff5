// Returns numbers from 0 to 1 that look random. PERF: it uses no sines, which take twenty times as long without a graphics card.
float hash(vec2 p) {
    p = fract(p * vec2(0.1031, 0.1173) + 0.17);
    p += dot(p, p.yx + 33.33);
    return fract((p.x + p.y) * p.x);
}

// Returns random values from 0 to 1 that change smoothly over about one unit.
float noise(vec2 p) {
    vec2 cell = floor(p), t = p - cell;
    t = t * t * (3.0 - 2.0 * t);
    return mix(mix(hash(cell), hash(cell + vec2(1.0, 0.0)), t.x), mix(hash(cell + vec2(0.0, 1.0)), hash(cell + 1.0), t.x), t.y);
}

// Goes from 1 to 0 and back within each unit, in straight lines.
float wave(float x) {
    return abs(fract(x) * 2.0 - 1.0);
}

// Returns large soft patches. They are less irregular than noise, but much cheaper.
float patches(vec2 p) {
    return 0.5 * (wave(p.x + 0.6 * wave(p.y * 0.73)) + wave(p.y * 0.87 + 0.6 * wave(p.x * 0.59)));
}
