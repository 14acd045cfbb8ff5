// Draws asphalt, kerbs and paving, dry or wet. The alpha of a vertex colour selects the surface: see StreetSurface.
#include view.glsl
#vertex
#include object.glsl
out vec3 world;
out vec4 paint;

void main() {
    world = toWorld(placement(objectRow()), position);
    paint = color;
    gl_Position = toScreen(world);
}
#fragment
#include light.glsl
#include noise.glsl
#include paving.glsl
in vec3 world;
in vec4 paint;
out vec4 result;

void main() {
    vec3 fromEye = world - eye.xyz;
    float distance = length(fromEye);
    float worn = wear(world);
    vec3 c = paint.rgb * (0.95 + 0.10 * worn);

    float joints = slabs(world);
    float across = paint.a * 8.0, perPixel = 1.0 / (fwidth(across) + 0.0001);
    if (across > 3.86 && across < 7.0) c *= joints;

    // Draws the edge line and the kerb. The kerb is flat, so that wheels roll over it; a dark side makes it look raised.
    vec3 halfWidths = vec3(0.06, 0.11, 0.11);
    vec3 stripes = clamp((halfWidths - abs(across - vec3(3.22, 3.53, 3.75))) * perPixel + 0.5, vec3(0.0), min(2.0 * halfWidths * perPixel, 1.0));
    c = mix(c, vec3(0.93), stripes.x) * (1.0 - 0.42 * stripes.y + 0.14 * stripes.z);

    c *= lightOn(world, vec3(0.0, 1.0, 0.0), dot(fromEye, ahead.xyz), true);
    result = vec4(inFog(inRain(c, world, worn, distance), fromEye, distance), 1.0);
}
