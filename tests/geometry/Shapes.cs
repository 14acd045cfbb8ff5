/*
 * Supplies rings for the geometry tests and measures the triangles made from them. Box gives
 * clockwise rings, Reversed copies a ring in the opposite direction, and Area checks the direction
 * of the triangles while it adds them up.
 */
using System.Numerics;
using Streethaul.Geometry;

namespace Streethaul.Tests.Geometry;

/// <summary>Small figures for several tests. Rings are closed unless their comment says otherwise.</summary>
static class Shapes
{
    public static readonly Vector2[] Square = GeometryTest.square, ThickSide = GeometryTest.thickSide, TopNotch = GeometryTest.topNotch,
        BottomNotch = GeometryTest.bottomNotch;

    /// <summary>An open clockwise ring, like the outlines of the map.</summary>
    public static Vector2[] Box(float width, float height, float x = 0, float y = 0) =>
        [
            new(x - width / 2, y - height / 2), new(x - width / 2, y + height / 2),
            new(x + width / 2, y + height / 2), new(x + width / 2, y - height / 2)
        ];

    public static Vector2[] Reversed(this Vector2[] ring) => [.. ring.Reverse()];

    /// <summary>
    /// Overlapping triangles count twice, so a sum that is too large reveals them.
    /// </summary>
    public static float Area(Vector2[] points, int[] triangles)
    {
        var area = 0f;
        for (var i = 0; i < triangles.Length; i += 3)
        {
            // This is twice the signed area, negative for clockwise: (0, 0), (0, 1), (1, 0) gives
            // -1, which adds 0.5.
            var doubled = GeneralGeometry.cross(
                points[triangles[i + 1]] - points[triangles[i]],
                points[triangles[i + 2]] - points[triangles[i]]);
            // The tolerance lets triangles without an area pass despite rounding.
            Xunit.Assert.True(doubled <= 1e-4f, "A triangle runs counterclockwise.");
            area -= doubled / 2;
        }
        return area;
    }
}
