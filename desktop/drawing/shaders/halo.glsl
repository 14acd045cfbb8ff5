// The glow in the air round a lamp: four corners at one place, which the first texture coordinate spreads out towards the eye.
#include view.glsl
#vertex
#include object.glsl
out vec3 shown;
out vec2 at;

void main() {
    vec3 middle = toWorld(placement(objectRow()), position);
    vec3 toEye = normalize(eye.xyz - middle);
    vec3 across = normalize(cross(toEye, vec3(0.0, 1.0, 0.0001)));
    vec2 spread = toSun.w > 0.0 ? uv * (1.0 + 0.5 * groundLight.w) : vec2(0.0);
    shown = color.rgb * toSun.w;
    at = sign(uv);
    gl_Position = toScreen(middle + toEye * 0.4 + across * spread.x + cross(across, toEye) * spread.y);
}
#fragment
in vec3 shown;
in vec2 at;
out vec4 result;

void main() {
    float near = max(1.0 - length(at), 0.0);
    result = vec4(shown * near * near * (0.45 + 2.5 * near * near * near), 1.0);
}
