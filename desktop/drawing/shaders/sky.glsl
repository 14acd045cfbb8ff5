#include view.glsl
#vertex
uniform vec4 corners; // tangents of half the view: right, up
out vec3 ray;
uniform vec4 right;
uniform vec4 up;

void main() {
    vec2 p = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2.0 - 1.0;
    ray = ahead.xyz + right.xyz * p.x * corners.x + up.xyz * p.y * corners.y;
    gl_Position = vec4(p, 1.0, 1.0);
}
#fragment
in vec3 ray;
out vec4 result;

void main() {
    vec3 direction = normalize(ray);
    vec3 c = skyColor(direction);
    float toward = max(dot(direction, toSun.xyz), 0.0);
    c += sun.rgb * (smoothstep(0.9994, 0.9997, toward) * 1.5 + pow(toward, 60.0) * 0.10) * (1.0 - toSun.w * 0.7);
    result = vec4(c, 1.0);
}
