// Draws the glow in the air round a lamp. All four corners have the lamp's position; the first texture coordinate is their offset in the
// picture.
// If the alpha of their colour is 0, they are the lamp's long reflection on a wet street. If it is neither 0 nor 1, the lamp glows by day too.
#include view.glsl
#vertex
#include object.glsl
out vec3 shown;
out vec3 at; // x and y are divided by z, so that a reflection keeps its shape when it is moved towards the eye

const float streetHeight = 0.08, dayStrength = 0.6;

void main() {
    vec3 middle = toWorld(placement(objectRow()), position);
    vec3 toEye = normalize(eye.xyz - middle);
    vec3 across = normalize(cross(toEye, vec3(0.0, 1.0, 0.0001)));
    // Near the camera the glow gets smaller. Otherwise it would fill the screen.
    vec2 spread = sign(uv) * min(abs(uv.x) * (1.0 + 0.25 * groundLight.w), 0.09 * distance(eye.xyz, middle));
    vec3 world = middle + toEye * 0.4 + across * spread.x + cross(across, toEye) * spread.y;
    float strength = color.a > 0.5 && color.a < 0.9 ? max(toSun.w, dayStrength) : toSun.w, nearer = 1.0;
    if (color.a < 0.5) {
        // The reflection goes from the lamp's foot to behind its mirror image below the ground. It is moved along the line of sight up to
        // the street.
        vec3 mirrored = vec3(middle.x, uv.y > 0.0 ? 0.0 : -2.0 * middle.y - 0.8, middle.z) + across * uv.x * 0.6;
        nearer = (eye.y - streetHeight) / (eye.y - mirrored.y);
        world = mix(eye.xyz, mirrored, nearer);
        strength *= eye.y > 0.3 ? 0.4 * groundLight.w : 0.0;
    }
    shown = color.rgb * strength;
    at = vec3(sign(uv), 1.0) * nearer;
    gl_Position = strength > 0.0 ? toScreen(world) : vec4(0.0, 0.0, 2.0, 1.0);
}
#fragment
in vec3 shown;
in vec3 at;
out vec4 result;

void main() {
    float near = max(1.0 - length(at.xy / at.z), 0.0);
    result = vec4(shown * near * near * (0.45 + 2.5 * near * near * near), 1.0);
}
