#include view.glsl
#vertex
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 color;
out vec4 shown;
void main() {
    shown = color;
    gl_Position = layerToScreen(place, 16.0); // above all layers of the ground
}
#fragment
in vec4 shown;
out vec4 result;
void main() { result = shown; }
