using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Computes a line's waypoints: the points of its spline, and points between them in curves. The first and the last point are exactly those
/// of the line, so that neighbouring roads stay connected.
/// </summary>
static class LineWaypoints
{
    const float StraightTolerance = 0.1f, EndSnapSquared = 0.01f;

    public static Vector3[] Build(Vector3[] linePoints, List<Vector3> spline)
    {
        var curves = LineMath.GetSplineCurveCount(spline);
        if (curves == 0)
            return [.. linePoints];
        var budget = RoadConstants.road_waypoint_max_multiplier * linePoints.Length;
        var lengths = new float[curves];
        var extras = new int[curves];
        CountExtraPoints(spline, lengths, extras);
        LimitExtraPoints(extras, Math.Max(0, budget - curves - 1));

        var waypoints = new List<Vector3>(budget + 2);
        for (var k = 0; k < curves; k++)
        {
            waypoints.Add(spline[3 * k]);
            for (var i = 1; i <= extras[k]; i++)
            {
                var distance = lengths[k] * i / (extras[k] + 1);
                LineMath.EvaluateSplineCurveAtDistance(spline, k, distance, out var position, out _, RoadConstants.splineSamples);
                waypoints.Add(position);
            }
        }
        waypoints.Add(spline[^3]);
        EnsureEnds(waypoints, linePoints[0], linePoints[^1]);
        return [.. waypoints];
    }

    static void CountExtraPoints(List<Vector3> spline, float[] lengths, int[] extras)
    {
        for (var k = 0; k < lengths.Length; k++)
        {
            if (LineMath.IsSplineCurveStraight(spline, k, StraightTolerance))
                continue;
            lengths[k] = LineMath.GetSplineCurveLength(spline, k, RoadConstants.splineSamples);
            extras[k] = (int)Math.Clamp(MathF.Ceiling(lengths[k] / RoadConstants.road_waypoint_spacing) - 1, 0, short.MaxValue);
        }
    }

    /// <summary>If the curves need more extra points than are allowed, reduces those of each curve by the same share.</summary>
    static void LimitExtraPoints(int[] extras, int available)
    {
        var sum = extras.Sum(static e => (long)e);
        if (sum <= available)
            return;
        for (var k = 0; k < extras.Length; k++)
            extras[k] = (int)(extras[k] * (long)available / sum);
    }

    public static void EnsureEnds(List<Vector3> waypoints, Vector3 start, Vector3 end)
    {
        if (waypoints[0].IsCloseToSqrMagnitude(start, EndSnapSquared))
            waypoints[0] = start;
        else
            waypoints.Insert(0, start);
        if (waypoints[^1].IsCloseToSqrMagnitude(end, EndSnapSquared))
            waypoints[^1] = end;
        else
            waypoints.Add(end);
    }
}
