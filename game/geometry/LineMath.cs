using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Lines of the map, points on them, and the curves through them (see <see cref="JoinedCurves"/> for their layout).</summary>
public static class LineMath
{
    /// <summary>True when the points lie on each other, forwards or backwards.</summary>
    public static bool AreLinesEqual(Line line1, Line line2) => LineComparison.AreEqual(line1.featureWorldPoints, line2.featureWorldPoints);

    public static bool IsLineSubsetOfOtherLine(Line line, Line otherLine) => LineComparison.IsSubset(line, otherLine);

    /// <summary>1 when the shorter line lies on the longer one, falling to 0 at the threshold.</summary>
    public static void IsLineSubsetOfOtherLine(Line line, Line otherLine, float distanceThreshold, out float confidence) =>
        confidence = LineComparison.SubsetConfidence(line, otherLine, distanceThreshold);

    /// <summary>Drops inner points at which the line hardly turns.</summary>
    public static Vector3[] StraightenLine(Vector3[] pointList, float dotThreshold) =>
        PointFilter.Keep(pointList, (before, point, after) => !(PointFilter.Straightness(before, point, after) > dotThreshold));

    /// <summary>Drops inner points that are close to a neighbour and at which the line hardly turns.</summary>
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
        var way = linePoint1 - linePoint2;
        var length = way.Length();
        if (length <= Vectors.ShortestDirection)
            return linePoint2;
        return linePoint2 + way * Math.Clamp(Vector3.Dot(point - linePoint2, way / length) / length, 0, 1);
    }

    public static Vector3 ProjectPointOnEdgeAndClamp(in Edge edge, Vector3 point) =>
        ProjectPointOnLineAndClamp(edge.start, edge.end, point);

    /// <summary>On the ground, east and north. A stretch without length is a point.</summary>
    public static float DistanceSquared(Vector2 point, Vector2 from, Vector2 to) =>
        Vector2.DistanceSquared(point, NearestOnLine(point, from, to));

    /// <summary>The point between both ends that is nearest, on the ground.</summary>
    public static Vector2 NearestOnLine(Vector2 point, Vector2 from, Vector2 to)
    {
        var way = to - from;
        var share = Math.Clamp(Vector2.Dot(point - from, way) / MathF.Max(way.LengthSquared(), float.Epsilon), 0, 1);
        return from + way * share;
    }

    /// <summary>Where two endless lines in one plane meet, ahead of the first point or behind it; false when they are parallel.</summary>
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

    /// <summary>Where edges of a ring cross that are not neighbours.</summary>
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

    /// <summary>A distance beyond an end gives that end; false for a list that is no spline.</summary>
    public static bool EvaluateSplineAtDistance(List<Vector3>? splinePoints, float distance, out Vector3 position, out Vector3 direction,
        out int curveIndex, int samplesPerCurve) =>
        JoinedCurves.AtDistance(splinePoints, distance, samplesPerCurve, out position, out direction, out curveIndex);

    /// <summary>Takes a share of the length from 0 to 1.</summary>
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

    /// <summary>Points along a spline, close together only where it bends. None for a list that is no spline.</summary>
    public static List<Vector3> FlattenSpline(List<Vector3> splinePoints, float tolerance) => JoinedCurves.Flatten(splinePoints, tolerance);

    /// <summary>The first of the two that has a length, else north.</summary>
    public static Vector3 GetSafeDirection(Vector3 direction, Vector3 fallback)
    {
        const float shortestSquared = 0.000001f;
        if (direction.LengthSquared() > shortestSquared)
            return direction.Normalized();
        return fallback.LengthSquared() > shortestSquared ? fallback.Normalized() : Vector3.UnitZ;
    }
}
