// Finds the object of a vertex: by the instance, or by the mesh if several meshes with one object each are drawn together.
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 uv;
layout(location = 4) in vec2 uv2;
layout(location = 5) in int slot;

uniform usamplerBuffer objects;
uniform isamplerBuffer rows;
uniform isamplerBuffer rowOfMesh;
uniform int firstRow;
uniform float depthBias;

struct Placement { vec4 x, y, z; };

int objectRow() {
    return (firstRow < 0 ? texelFetch(rowOfMesh, slot).x : texelFetch(rows, firstRow + gl_InstanceID).x) * 4;
}

Placement placement(int row) {
    return Placement(
        uintBitsToFloat(texelFetch(objects, row)),
        uintBitsToFloat(texelFetch(objects, row + 1)),
        uintBitsToFloat(texelFetch(objects, row + 2)));
}

vec3 toWorld(Placement p, vec3 v) {
    vec4 at = vec4(v, 1.0);
    return vec3(dot(p.x, at), dot(p.y, at), dot(p.z, at));
}

#ifdef SKINNED
// The poses of figures: see PoseTexture for the layout.
uniform sampler2D picture;

vec4 poseTexel(int number) {
    return texelFetch(picture, ivec2(number >> 12, number & 4095), 0);
}

// The matrix of the vertex's bone, mixed from two poses.
Placement bonePlacement(int row) {
    uvec4 own = texelFetch(objects, row + 3);
    int bone = int(normal.w * 127.0 + 0.5) * 3;
    int a = int(own.z) + bone, b = int(own.y) + bone;
    float share = float(own.w >> 16u) / 65535.0;
    return Placement(
        mix(poseTexel(a), poseTexel(b), share),
        mix(poseTexel(a + 1), poseTexel(b + 1), share),
        mix(poseTexel(a + 2), poseTexel(b + 2), share));
}
#endif

vec3 turned(Placement p, vec3 v) {
    return vec3(dot(p.x.xyz, v), dot(p.y.xyz, v), dot(p.z.xyz, v));
}

vec4 toScreen(vec3 world) {
    return layerToScreen(world, depthBias);
}

vec4 bytesToColor(uint bytes) {
    return vec4(bytes & 255u, bytes >> 8 & 255u, bytes >> 16 & 255u, bytes >> 24) / 255.0;
}
