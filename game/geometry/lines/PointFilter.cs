using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Removes points from a line. Each inner point is compared with its original neighbours, even if those are removed.</summary>
static class PointFilter
{
    public delegate bool Judge(Vector3 before, Vector3 point, Vector3 after);

    public static Vector3[] Keep(Vector3[] points, Judge isKept)
    {
        var kept = new List<Vector3>(points.Length) { points[0] };
        for (var i = 1; i + 1 < points.Length; i++)
            if (isKept(points[i - 1], points[i], points[i + 1]))
                kept.Add(points[i]);
        kept.Add(points[^1]);
        return [.. kept];
    }

    /// <summary>Returns 1 if the line is straight at this point, and -1 if it turns back.</summary>
    public static float Straightness(Vector3 before, Vector3 point, Vector3 after) =>
        Vector3.Dot((point - before).Normalized(), (after - point).Normalized());
}
