// Blurs a picture in one direction. In the first step, pixels darker than "threshold" are left out.
#vertex
#include fullscreen.glsl
#fragment
uniform sampler2D picture;
uniform vec2 step;
uniform float threshold;
in vec2 at;
out vec4 result;

vec3 tap(float i) { return max(texture(picture, at + step * i).rgb - threshold, 0.0); }

void main() {
    // Reads nine pixels with five taps: a tap between two pixels returns a mixture of both.
    vec3 c = tap(0.0) * 0.227;
    c += (tap(1.385) + tap(-1.385)) * 0.316;
    c += (tap(3.231) + tap(-3.231)) * 0.070;
    result = vec4(c, 1.0);
}
