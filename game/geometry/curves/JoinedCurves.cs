using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// A spline: a list of connected Bezier curves. The curves begin and end at knots. For each knot the list contains three entries: its
/// position, the handle towards the next knot, and the handle towards the previous one.
/// </summary>
static class JoinedCurves
{
    const int PointsPerKnot = 3, MostHalvings = 6;

    /// <summary>Returns 0 if the list isn't a spline.</summary>
    public static int CountCurves(List<Vector3>? points) =>
        points is { Count: > 5 } && points.Count % PointsPerKnot == 0 ? points.Count / PointsPerKnot - 1 : 0;

    public static CubicCurve Curve(List<Vector3> points, int index)
    {
        var from = index * PointsPerKnot;
        var to = (index + 1) * PointsPerKnot;
        return new CubicCurve(points[from], points[from + 1], points[to + 2], points[to]);
    }

    public static float Length(List<Vector3>? points, int samplesPerCurve)
    {
        var length = 0f;
        var count = CountCurves(points);
        for (var i = 0; i < count; i++)
            length += Curve(points!, i).Length(Math.Max(samplesPerCurve, 1));
        return length;
    }

    public static bool AtDistance(List<Vector3>? points, float distance, int samplesPerCurve,
        out Vector3 position, out Vector3 direction, out int curveIndex)
    {
        position = Vector3.Zero;
        direction = Vector3.UnitZ;
        curveIndex = -1;
        var last = CountCurves(points) - 1;
        if (last < 0)
            return false;
        distance = Math.Max(distance, 0);
        curveIndex = 0;
        var samples = Math.Max(samplesPerCurve, 1);
        for (; curveIndex < last; curveIndex++)
        {
            var length = Curve(points!, curveIndex).Length(samples);
            if (distance <= length)
                break;
            distance -= length;
        }
        Curve(points!, curveIndex).AtDistance(distance, samples, out position, out direction);
        return true;
    }

    /// <summary>
    /// Returns points along all curves, which are close together only in bends. The list is empty if the input isn't a spline.
    /// </summary>
    public static List<Vector3> Flatten(List<Vector3> points, float tolerance)
    {
        var line = new List<Vector3>();
        var count = CountCurves(points);
        if (count > 0)
            line.Add(points[0]);
        for (var i = 0; i < count; i++)
            Curve(points, i).Flatten(tolerance, MostHalvings, line);
        return line;
    }
}
