#include view.glsl
#vertex
#include object.glsl
void main() {
    gl_Position = viewProjection * vec4(toWorld(placement(objectRow()), position), 1.0);
}
#fragment
void main() {}
