using System.Numerics;

namespace Streethaul.Features;

/// <summary>The rectangles of ground that objects cover: x across, z where the object faces.</summary>
static class Footprints
{
    public static Vector3[] Rectangle(float halfWidth, float halfDepth) =>
        [new(-halfWidth, 0, -halfDepth), new(halfWidth, 0, -halfDepth), new(halfWidth, 0, halfDepth), new(-halfWidth, 0, halfDepth)];

    public static Vector3[] Place(Vector3[] footprint, Vector3 position, Quaternion rotation) =>
        Array.ConvertAll(footprint, p => position + Vector3.Transform(p, rotation));
}
