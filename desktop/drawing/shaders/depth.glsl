#include view.glsl
#vertex
#include object.glsl
void main() {
    int row = objectRow();
    vec3 at = position;
#ifdef SKINNED
    at = toWorld(bonePlacement(row), at);
#endif
    gl_Position = viewProjection * vec4(toWorld(placement(row), at), 1.0);
}
#fragment
out vec4 result;

// The colour is ignored for shadow maps. The ground plan consists only of this white.
void main() { result = vec4(1.0); }
