#include view.glsl
#vertex
#include object.glsl
out vec3 world;
out vec2 onWall; // position on the barrier in metres: along it, and up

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

// Returns slanted stripes of 0 and 1. In the distance, where they are finer than a pixel, it returns 0.5.
float stripes(float width) {
    float at = (onWall.x + onWall.y) / (2.0 * width);
    return clamp((abs(fract(at) - 0.5) - 0.25) / max(fwidth(at), 0.0001) + 0.5, 0.0, 1.0);
}

void main() {
    float fog = max(distance(world, eye.xyz) - skyTop.w, 0.0) * horizon.w;
    // The transparent wall is visible only from near. From far away it would be a red band along the horizon.
    float wall = tint.a * (0.6 + 0.4 * stripes(4.0)) * (1.0 - smoothstep(BOARD, TOP, onWall.y)) * (1.0 - smoothstep(0.3, 1.1, fog));
    vec4 board = vec4(mix(tint.rgb, vec3(0.95), stripes(1.0)) * (1.0 - 0.45 * skyLight.w), exp(-fog * fog / 3.0));
    result = mix(board, vec4(tint.rgb, wall), clamp((onWall.y - BOARD) / max(fwidth(onWall.y), 0.0001) + 0.5, 0.0, 1.0));
    if (result.a < 0.004) discard;
}
