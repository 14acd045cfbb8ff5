#include view.glsl
#vertex
uniform vec4 corners; // tangents of half the angle of view: to the right, and up
out vec3 ray;
uniform vec4 right;
uniform vec4 up;

void main() {
    vec2 p = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2) * 2.0 - 1.0;
    ray = ahead.xyz + right.xyz * p.x * corners.x + up.xyz * p.y * corners.y;
    gl_Position = vec4(p, 1.0, 1.0);
}
#fragment
#include noise.glsl
in vec3 ray;
out vec4 result;

float star(vec3 direction) {
    vec2 p = direction.xz / (1.0 + direction.y) * 70.0;
    vec2 cell = floor(p);
    float pick = hash(cell);
    return step(0.93, pick) * smoothstep(0.13, 0.03, length(p - cell - 0.2 - 0.6 * fract(pick * vec2(91.0, 517.0)))) * fract(pick * 263.0);
}

// Draws clouds, which are darker where they are thick. They end above the horizon, since the fog there has the colour of the clear sky.
vec3 behindClouds(vec3 c, vec3 direction, float glow) {
    float cloudiness = groundLight.w;
    vec2 p = direction.xz / (direction.y + 0.16) * 1.7 + eye.xz * 0.0008 + vec2(0.0, 3.0);
    float thickness = 0.68 * noise(p) + 0.24 * noise(p * 3.1) + 0.08 * patches(p * 2.9) - 0.57 + 0.40 * cloudiness;
    vec3 bright = mix(horizon.rgb, skyLight.rgb + sun.rgb * 0.8, 0.7 * (1.0 - cloudiness) * (1.0 - skyLight.w)) + sun.rgb * glow * 0.4;
    vec3 cloud = mix(bright, mix(horizon.rgb, skyTop.rgb, 0.4) * (1.04 - 0.26 * cloudiness), smoothstep(0.04, 0.30 + 0.3 * cloudiness, thickness));
    return mix(c, cloud, smoothstep(0.0, 0.07, thickness) * smoothstep(0.03, 0.16, direction.y) * 0.92);
}

void main() {
    vec3 direction = normalize(ray);
    vec3 c = skyColor(direction);
    float clear = 1.0 - groundLight.w;
    float toward = max(dot(direction, toSun.xyz), 0.0);
    float glow = 0.02 / (1.02 - toward) * clear;
    c += (sun.rgb * glow * 0.45 + smoothstep(0.99955, 0.9997, toward) * clear * (sun.rgb + 0.5)) * smoothstep(0.0, 0.04, direction.y);
    if (skyLight.w > 0.5) c += star(direction) * (skyLight.w * 2.0 - 1.0) * clear * smoothstep(0.05, 0.3, direction.y);
    result = vec4(behindClouds(c, vec3(direction.x, max(direction.y, 0.0), direction.z), glow), 1.0);
}
