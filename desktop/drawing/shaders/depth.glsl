#include view.glsl
#vertex
#include object.glsl
#ifdef PIERCED
flat out float share;
#endif

void main() {
    int row = objectRow();
    vec3 at = position;
#ifdef SKINNED
    at = toWorld(bonePlacement(row), at);
#endif
#ifdef PIERCED
    share = uintBitsToFloat(texelFetch(objects, row + 3).y);
#endif
    gl_Position = viewProjection * vec4(toWorld(placement(row), at), 1.0);
}
#fragment
out vec4 result;
#ifdef PIERCED
#include pierced.glsl
flat in float share;
#endif

// The colour is ignored for shadow maps. The ground plan consists only of this white.
void main() {
#ifdef PIERCED
    if (holeOrder() >= share) discard;
#endif
    result = vec4(1.0);
}
