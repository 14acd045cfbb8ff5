#include view.glsl
#vertex
layout(location = 0) in vec4 place; // position; w: size
layout(location = 1) in vec3 stretch;
layout(location = 2) in vec4 color;
uniform vec4 right;
uniform vec4 up;
out vec4 shown;
out vec2 puff; // offset from the middle, with length 1 at the edge; 0 for streaks

void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) - 0.5;
    vec3 along = dot(stretch, stretch) > 1e-6 ? stretch : up.xyz * place.w;
    vec3 across = dot(stretch, stretch) > 1e-6 ? normalize(cross(stretch, place.xyz - eye.xyz)) * place.w : right.xyz * place.w;
    shown = color;
    puff = dot(stretch, stretch) > 1e-6 ? vec2(0.0) : corner * 2.0;
    gl_Position = viewProjection * vec4(place.xyz + across * corner.x + along * corner.y, 1.0);
}
#fragment
in vec4 shown;
in vec2 puff;
out vec4 result;
void main() { result = vec4(shown.rgb, shown.a * smoothstep(1.0, 0.55, length(puff))); }
