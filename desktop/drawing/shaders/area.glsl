#include view.glsl
#vertex
#include object.glsl
uniform vec4 tint;
uniform vec4 values; // the border's colour
out vec3 world;
out vec3 albedo;

void main() {
    int row = objectRow();
    world = toWorld(placement(row), position);
    albedo = mix(values.rgb, tint.rgb, color.r);
    gl_Position = toScreen(world);
}
#fragment
#include light.glsl
in vec3 world;
in vec3 albedo;
out vec4 result;

void main() {
    vec3 fromEye = world - eye.xyz;
    float distance = length(fromEye);
    vec3 c = albedo * lightOn(world, vec3(0.0, 1.0, 0.0), dot(fromEye, ahead.xyz), true);
    result = vec4(inHaze(c, fromEye, distance), 1.0);
}
