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
#ifdef TEXT
    // Letters without glow are painted on the street, and get as dark as it does.
    if (values.z == 0.0) shown.rgb *= min(skyLight.rgb + sun.rgb * max(toSun.y, 0.0) + vec3(0.32, 0.24, 0.12), 1.0);
#endif
#ifdef ROUTE
    driven = (own.w & 4u) != 0u ? uintBitsToFloat(own.y) : values.x;
#endif
    at = uv;
    gl_Position = toScreen(world);
#ifdef LIGHT_POOL
    // PERF: lamps are off during the day, so the vertex is moved out of the picture.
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

// Letters on a street are seen at a flat angle, where reading the texture once per pixel would blur them. So it is read four times along
// the longer side.
vec4 letters() {
    vec2 x = dFdx(at), y = dFdy(at);
    bool isWide = dot(x, x) > dot(y, y);
    vec2 along = (isWide ? x : y) * 0.25, across = (isWide ? y : x) * 0.7;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 4; i++) sum += textureGrad(picture, at + along * (float(i) - 1.5), along, across);
    return sum * 0.25;
}
#endif
#ifdef ROUTE
uniform vec4 values;
flat in float driven;
#endif

void main() {
    vec4 c = shown;
#ifdef TEXT
    c *= letters();
#endif
#ifdef ROUTE
    c.a *= clamp((at.x - driven) / max(values.y, 0.01) + 1.0, 0.0, 1.0);
    float edge = max(fwidth(at.y), 0.001), inside = 0.5 - abs(at.y - 0.5);
    c.a *= clamp(inside / edge, 0.0, 1.0);
    // White edges make the line stand out from the street.
    c.rgb = mix(vec3(0.96), c.rgb, clamp((inside - 0.16) / edge, 0.0, 1.0));
#endif
    if (c.a < 0.004) discard;
    result = c;
}
