using System.Numerics;

namespace Streethaul.Features;

/// <summary>Creates the rectangles of ground that objects cover. An object faces along its z axis.</summary>
static class Footprints
{
    public static Vector3[] Rectangle(float halfWidth, float halfDepth) =>
        [new(-halfWidth, 0, -halfDepth), new(halfWidth, 0, -halfDepth), new(halfWidth, 0, halfDepth), new(-halfWidth, 0, halfDepth)];

    public static Vector3[] Place(Vector3[] footprint, Vector3 position, Quaternion rotation) =>
        Array.ConvertAll(footprint, p => position + Vector3.Transform(p, rotation));
}
