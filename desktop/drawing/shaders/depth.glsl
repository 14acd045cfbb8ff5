#include view.glsl
#vertex
#include object.glsl
void main() {
    gl_Position = viewProjection * vec4(toWorld(placement(objectRow()), position), 1.0);
}
#fragment
out vec4 result;

// Shadow maps have no colour; the ground plan has nothing else.
void main() { result = vec4(1.0); }
