using System.Numerics;

namespace Streethaul.Geometry;

static class GridSampling
{
    /// <summary>
    /// A point is always removed if its distance to the middle of the nearest side is more than this fraction of the largest distance
    /// between any point and the polygon's first corner.
    /// </summary>
    const float ContourShare = 0.2f;

    /// <summary>The grid begins at the south-western corner of the box.</summary>
    public static List<Vector3> Inside(float radius, Bounds bounds, Vector3[] polygon)
    {
        var result = new List<Vector3>();
        var (min, max) = (bounds.Min, bounds.Max);
        if (radius <= 0)
            return result;
        for (var x = min.X; x < max.X; x += radius)
            for (var z = min.Z; z < max.Z; z += radius)
                if (Rings.Contains(polygon, new Vector3(x, 0, z)))
                    result.Add(new Vector3(x, 0, z));
        return result;
    }

    public static List<Vector3> NearContour(float radius, Vector3[] polygon)
    {
        var points = Inside(radius, Bounds.Around(polygon), polygon);
        var widest = 0f;
        foreach (var point in points)
            widest = MathF.Max(widest, Vector3.Distance(point, polygon[0]));
        var random = Host.CurrentRandom;
        points.RemoveAll(p => DistanceToSides(p, polygon) / widest / ContourShare > Helpers.ThreadSafeRandom(0, 100, random) / 100f);
        return points;
    }

    static float DistanceToSides(Vector3 point, Vector3[] polygon)
    {
        var nearest = float.MaxValue;
        for (var i = 0; i < polygon.Length; i++)
            nearest = MathF.Min(nearest, Vector3.Distance(point, (polygon[i] + polygon[(i + 1) % polygon.Length]) / 2));
        return nearest;
    }
}
