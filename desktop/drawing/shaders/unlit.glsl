#include view.glsl
#vertex
#include object.glsl
uniform vec4 tint;
uniform vec4 values; // fade, fade softness
out vec4 shown;
out vec3 world;
out vec2 at;
#ifdef ROUTE
flat out float driven;
#endif

void main() {
    int row = objectRow();
    uvec4 own = texelFetch(objects, row + 3);
    world = toWorld(placement(row), position);
    shown = color * ((own.w & 2u) != 0u ? bytesToColor(own.x) : tint);
#ifdef LIGHT_POOL
    shown.rgb *= (own.w & 4u) != 0u ? uintBitsToFloat(own.y) : values.z < 0.0 ? toSun.w * (0.3 + 0.7 * skyLight.w) : values.z;
#endif
#ifdef ROUTE
    driven = (own.w & 4u) != 0u ? uintBitsToFloat(own.y) : values.x;
#endif
    at = uv;
    gl_Position = toScreen(world);
#ifdef LIGHT_POOL
    // PERF: by day there is nothing to fill.
    if (toSun.w == 0.0 && values.z < 0.0 && (own.w & 4u) == 0u) gl_Position = vec4(0.0, 0.0, 2.0, 1.0);
#endif
}
#fragment
in vec4 shown;
in vec3 world;
in vec2 at;
out vec4 result;
#if defined(TEXT)
uniform sampler2D picture;
#endif
#ifdef ROUTE
uniform vec4 values;
flat in float driven;
#endif

void main() {
    vec4 c = shown;
#ifdef TEXT
    c *= texture(picture, at);
#endif
#ifdef ROUTE
    c.a *= clamp((at.x - driven) / max(values.y, 0.01) + 1.0, 0.0, 1.0);
    float edge = fwidth(at.y);
    c.a *= clamp((0.5 - abs(at.y - 0.5)) / max(edge, 0.001), 0.0, 1.0);
#endif
    if (c.a < 0.004) discard;
    result = c;
}
