using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Calculations with lines of points, and with splines through them. <see cref="JoinedCurves"/> explains the layout of a spline.
/// </summary>
public static class LineMath
{
    /// <summary>True if both lines have nearly the same points, in the same or in reverse order.</summary>
    public static bool AreLinesEqual(Line line1, Line line2) => LineComparison.AreEqual(line1.featureWorldPoints, line2.featureWorldPoints);

    public static bool IsLineSubsetOfOtherLine(Line line, Line otherLine) => LineComparison.IsSubset(line, otherLine);

    /// <summary>
    /// The confidence is 1 if both ends of the lines meet, or if the shorter line lies on the longer one. It falls to 0 as the distance
    /// between their points grows to the threshold. It is also 0 if the lines have no common end, or if the longer one has fewer points.
    /// </summary>
    public static void IsLineSubsetOfOtherLine(Line line, Line otherLine, float distanceThreshold, out float confidence) =>
        confidence = LineComparison.SubsetConfidence(line, otherLine, distanceThreshold);

    /// <summary>Removes inner points at which the line is nearly straight.</summary>
    public static Vector3[] StraightenLine(Vector3[] pointList, float dotThreshold) =>
        PointFilter.Keep(pointList, (before, point, after) => !(PointFilter.Straightness(before, point, after) > dotThreshold));

    /// <summary>Removes inner points that are near a neighbour and at which the line is nearly straight.</summary>
    public static Vector3[] FilterConsecutiveClosePoints(Vector3[] points, float distanceThreshold, float dotThreshold) =>
        points.Length == 2 ? points : PointFilter.Keep(points, (before, point, after) =>
            PointFilter.Straightness(before, point, after) < dotThreshold
            || (!point.IsCloseToDistance(before, distanceThreshold) && !point.IsCloseToDistance(after, distanceThreshold)));

    public static Vector3 ProjectPointOnLine(Vector3 linePoint1, Vector3 linePoint2, Vector3 point)
    {
        var direction = (linePoint1 - linePoint2).Normalized();
        return linePoint2 + direction * Vector3.Dot(point - linePoint2, direction);
    }

    public static Vector3 ProjectPointOnLineAndClamp(Vector3 linePoint1, Vector3 linePoint2, Vector3 point)
    {
        var offset = linePoint1 - linePoint2;
        var length = offset.Length();
        if (length <= Vectors.ShortestDirection)
            return linePoint2;
        return linePoint2 + offset * Math.Clamp(Vector3.Dot(point - linePoint2, offset / length) / length, 0, 1);
    }

    public static Vector3 ProjectPointOnEdgeAndClamp(in Edge edge, Vector3 point) =>
        ProjectPointOnLineAndClamp(edge.start, edge.end, point);

    /// <summary>The squared distance from the point to the line between two points, on the ground; x is east, y is north.</summary>
    public static float DistanceSquared(Vector2 point, Vector2 from, Vector2 to) =>
        Vector2.DistanceSquared(point, NearestOnLine(point, from, to));

    /// <summary>The point on the line between two points that is nearest to <paramref name="point"/>, on the ground.</summary>
    public static Vector2 NearestOnLine(Vector2 point, Vector2 from, Vector2 to)
    {
        var offset = to - from;
        var share = Math.Clamp(Vector2.Dot(point - from, offset) / MathF.Max(offset.LengthSquared(), float.Epsilon), 0, 1);
        return from + offset * share;
    }

    /// <summary>Finds the intersection of two infinite lines in the same plane. Returns false if they are parallel.</summary>
    public static bool LineIntersection(Vector3 p1, Vector3 d1, Vector3 p2, Vector3 d2, out Vector3 intersection)
    {
        const float parallel = 0.0001f;
        intersection = Vector3.Zero;
        var normal = Vector3.Cross(d1, d2);
        if (normal.Length() < parallel)
            return false;
        intersection = p1 + d1 * (Vector3.Dot(Vector3.Cross(p2 - p1, d2), normal) / normal.LengthSquared());
        return true;
    }

    public static bool LineSegmentsIntersection(Vector3 edge1Start, Vector3 edge1End, Vector3 edge2Start, Vector3 edge2End) =>
        SegmentCrossing.Find(edge1Start, edge1End, edge2Start, edge2End, out _);

    public static List<Vector3> FindSelfIntersections(Edge[] edges) => FindSelfIntersections(edges, out _, out _);

    /// <summary>Finds the intersections between edges of a ring, except between neighbours, which always touch.</summary>
    public static List<Vector3> FindSelfIntersections(Edge[] edges, out List<int> edgeIndexA, out List<int> edgeIndexB)
    {
        var crossings = new List<Vector3>();
        edgeIndexA = [];
        edgeIndexB = [];
        for (var i = 0; i < edges.Length; i++)
            for (var j = i + 2; j < edges.Length; j++)
            {
                if ((i == 0 && j == edges.Length - 1) || !PolygonExtensions.DoEdgesIntersect(edges[i], edges[j], out var point))
                    continue;
                crossings.Add(point);
                edgeIndexA.Add(i);
                edgeIndexB.Add(j);
            }
        return crossings;
    }

    public static bool IsValidSpline(List<Vector3>? splinePoints) => JoinedCurves.CountCurves(splinePoints) > 0;

    public static int GetSplineCurveCount(List<Vector3>? splinePoints) => JoinedCurves.CountCurves(splinePoints);

    public static void GetCurvePoints(
        List<Vector3> splinePoints,
        int curveIndex,
        out Vector3 p0,
        out Vector3 p1,
        out Vector3 p2,
        out Vector3 p3) =>
        (p0, p1, p2, p3) = JoinedCurves.Curve(splinePoints, curveIndex);

    public static Vector3 CubicBezier(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t) => new CubicCurve(p0, p1, p2, p3).At(t);

    public static Vector3 CubicBezierDerivative(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float t) =>
        new CubicCurve(p0, p1, p2, p3).Derivative(t);

    public static float GetCurveLength(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, int samples) =>
        new CubicCurve(p0, p1, p2, p3).Length(samples);

    public static float GetSplineLength(List<Vector3>? splinePoints, int samplesPerCurve) =>
        JoinedCurves.Length(splinePoints, samplesPerCurve);

    public static float GetSplineCurveLength(List<Vector3> splinePoints, int curveIndex, int samplesPerCurve) =>
        JoinedCurves.Curve(splinePoints, curveIndex).Length(Math.Max(samplesPerCurve, 1));

    public static void EvaluateCurveAtDistance(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, float distance, int samples,
        out Vector3 position, out Vector3 direction) =>
        new CubicCurve(p0, p1, p2, p3).AtDistance(distance, samples, out position, out direction);

    /// <summary>A distance beyond an end returns that end. Returns false if the list isn't a spline.</summary>
    public static bool EvaluateSplineAtDistance(List<Vector3>? splinePoints, float distance, out Vector3 position, out Vector3 direction,
        out int curveIndex, int samplesPerCurve) =>
        JoinedCurves.AtDistance(splinePoints, distance, samplesPerCurve, out position, out direction, out curveIndex);

    /// <summary><paramref name="t"/> is a fraction of the spline's length, from 0 to 1.</summary>
    public static bool EvaluateSpline(
        List<Vector3>? splinePoints,
        float t,
        out Vector3 position,
        out Vector3 direction,
        int samplesPerCurve) =>
        JoinedCurves.AtDistance(splinePoints, Math.Clamp(t, 0, 1) * JoinedCurves.Length(splinePoints, samplesPerCurve), samplesPerCurve,
            out position, out direction, out _);

    public static void EvaluateSplineCurveAtDistance(List<Vector3> splinePoints, int curveIndex, float distance,
        out Vector3 position, out Vector3 direction, int samplesPerCurve) =>
        JoinedCurves.Curve(splinePoints, curveIndex)
            .AtDistance(Math.Max(distance, 0), Math.Max(samplesPerCurve, 1), out position, out direction);

    public static bool IsSplineCurveStraight(List<Vector3> splinePoints, int curveIndex, float tolerance) =>
        JoinedCurves.Curve(splinePoints, curveIndex).IsStraight(tolerance);

    /// <summary>
    /// Returns points along a spline, which are close together only in bends. The list is empty if the input isn't a spline.
    /// </summary>
    public static List<Vector3> FlattenSpline(List<Vector3> splinePoints, float tolerance) => JoinedCurves.Flatten(splinePoints, tolerance);

    /// <summary>Returns the first of the two vectors that isn't zero, with length 1. If both are zero, returns north.</summary>
    public static Vector3 GetSafeDirection(Vector3 direction, Vector3 fallback)
    {
        const float shortestSquared = 0.000001f;
        if (direction.LengthSquared() > shortestSquared)
            return direction.Normalized();
        return fallback.LengthSquared() > shortestSquared ? fallback.Normalized() : Vector3.UnitZ;
    }
}
