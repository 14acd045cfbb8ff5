// Applies tone mapping and the chosen screen effects to the finished picture.
#vertex
#include fullscreen.glsl
#fragment
uniform sampler2D picture;
uniform sampler2D blurred;
uniform sampler2D depthMap;
uniform vec4 pixel;    // 1 / size of the picture; near, far
uniform vec4 amounts;  // glow, streaks, blur
uniform float seconds;
in vec2 at;
out vec4 result;

vec3 toned(vec3 c) {
    // Colours up to 0.8 stay as they are. Brighter ones approach white gradually, instead of being cut off.
    return min(c, 0.8) + 0.2 * (1.0 - exp(-max(c - 0.8, 0.0) * 5.0));
}

float metres(vec2 p) {
    float z = texture(depthMap, p).r * 2.0 - 1.0;
    return 2.0 * pixel.z * pixel.w / (pixel.w + pixel.z - z * (pixel.w - pixel.z));
}

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }

void main() {
    vec2 p = at;
    vec3 c = texture(picture, p).rgb;
#ifdef CHROMATIC
    vec2 off = (p - 0.5) * dot(p - 0.5, p - 0.5) * 0.003;
    c.r = texture(picture, p + off).r;
    c.b = texture(picture, p - off).b;
#endif
#ifdef OUTLINE
    float here = metres(p);
    float bend = abs(metres(p + vec2(pixel.x, 0.0)) + metres(p - vec2(pixel.x, 0.0)) - 2.0 * here)
               + abs(metres(p + vec2(0.0, pixel.y)) + metres(p - vec2(0.0, pixel.y)) - 2.0 * here);
    c *= 1.0 - 0.28 * smoothstep(0.02, 0.09, bend / here) * smoothstep(160.0, 40.0, here);
#endif
#ifdef BLUR
    c = mix(c, texture(blurred, p).rgb, amounts.z);
#endif
#ifdef BLOOM
    c += texture(blurred, p).rgb * amounts.x;
#endif
    c = toned(c);
#ifdef GRADING
    float grey = dot(c, vec3(0.299, 0.587, 0.114));
    c = mix(vec3(grey), c, 1.10);
    c = mix(c, c * c * (3.0 - 2.0 * c), 0.22);
    c *= vec3(1.015, 1.0, 0.985);
#endif
#ifdef VIGNETTE
    vec2 d = at - 0.5;
    c *= 1.0 - dot(d, d) * 0.42;
#endif
#ifdef STREAKS
    vec2 s = at - 0.5;
    float angle = atan(s.y, s.x) * 28.0;
    float line = smoothstep(0.82, 1.0, hash(vec2(floor(angle), floor(seconds * 24.0))));
    c += line * smoothstep(0.30, 0.75, length(s)) * amounts.y * 0.5;
#endif
    result = vec4(c, 1.0);
}
