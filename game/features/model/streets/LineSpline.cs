using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Computes a Bezier spline through the points of a line. For each point it adds the point itself, its forward and its backward handle.
/// </summary>
static class LineSpline
{
    public static void Append(Vector3[] points, List<Vector3> spline)
    {
        for (var k = 0; k < points.Length; k++)
        {
            var from = points[Math.Max(k - 1, 0)];
            var to = points[Math.Min(k + 1, points.Length - 1)];
            var tangent = (to - from).Normalized() * HandleLength(points, k);
            spline.Add(points[k]);
            spline.Add(points[k] + tangent);
            spline.Add(points[k] - tangent);
        }
    }

    static float HandleLength(Vector3[] points, int k)
    {
        var shorter = float.MaxValue;
        if (k > 0)
            shorter = Vector3.Distance(points[k], points[k - 1]);
        if (k < points.Length - 1)
            shorter = Math.Min(shorter, Vector3.Distance(points[k + 1], points[k]));
        return Math.Min(0.5f * shorter, RoadConstants.road_spline_min_tangent_length);
    }
}
