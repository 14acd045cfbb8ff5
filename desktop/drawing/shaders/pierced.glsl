// Returns a number from 0 to 1 for each pixel. Leaving out the pixels above a limit makes a surface see-through. This pattern spreads them
// more evenly than random numbers do.
float holeOrder() {
    return fract(52.9829189 * fract(dot(floor(gl_FragCoord.xy), vec2(0.06711056, 0.00583715))));
}
