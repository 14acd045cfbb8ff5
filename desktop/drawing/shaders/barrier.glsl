#include view.glsl
#vertex
#include object.glsl
out vec3 world;
out vec2 onWall; // metres along it and up

void main() {
    world = toWorld(placement(objectRow()), position);
    onWall = position.xy;
    gl_Position = toScreen(world);
}
#fragment
uniform vec4 tint;
in vec3 world;
in vec2 onWall;
out vec4 result;

const float BOARD = 2.2, TOP = 15.0;

// 0 or 1 in slanting bands, and their mean where they get too fine to be drawn.
float stripes(float width) {
    float at = (onWall.x + onWall.y) / (2.0 * width);
    return clamp((abs(fract(at) - 0.5) - 0.25) / max(fwidth(at), 0.0001) + 0.5, 0.0, 1.0);
}

void main() {
    float haze = max(distance(world, eye.xyz) - skyTop.w, 0.0) * horizon.w;
    // The veil is for whoever comes near: from afar it would be a red band round the horizon.
    float veil = tint.a * (0.6 + 0.4 * stripes(4.0)) * (1.0 - smoothstep(BOARD, TOP, onWall.y)) * (1.0 - smoothstep(0.3, 1.1, haze));
    vec4 board = vec4(mix(tint.rgb, vec3(0.95), stripes(1.0)) * (1.0 - 0.45 * skyLight.w), exp(-haze * haze / 3.0));
    result = mix(board, vec4(tint.rgb, veil), clamp((onWall.y - BOARD) / max(fwidth(onWall.y), 0.0001) + 0.5, 0.0, 1.0));
    if (result.a < 0.004) discard;
}
