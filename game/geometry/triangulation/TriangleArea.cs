using System.Numerics;

namespace Streethaul.Geometry;

static class TriangleArea
{
    public static float Of(Vector2[] points, int[] triangles)
    {
        var doubled = 0.0;
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            var a = points[triangles[i]];
            doubled += Math.Abs(GeneralGeometry.cross(points[triangles[i + 1]] - a, points[triangles[i + 2]] - a));
        }
        return (float)(doubled / 2);
    }

    /// <summary>The area as seen from above.</summary>
    public static float Of(Vector3[] points, int[] triangles)
    {
        var doubled = 0.0;
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            var a = points[triangles[i]];
            doubled += Math.Abs(GeneralGeometry.flatCross(points[triangles[i + 1]] - a, points[triangles[i + 2]] - a));
        }
        return (float)(doubled / 2);
    }
}
