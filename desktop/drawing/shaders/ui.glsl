#vertex
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform vec2 size;
out vec2 at;
out vec4 shown;
void main() {
    at = uv;
    shown = color;
    gl_Position = vec4(position / size * 2.0 - 1.0, 0.0, 1.0);
}
#fragment
uniform sampler2D picture;
in vec2 at;
in vec4 shown;
out vec4 result;
void main() { result = shown * texture(picture, at); }
