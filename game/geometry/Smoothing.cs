using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Smooths lines and rings of the map, and moves points that are too close to each other.</summary>
public static class Smoothing
{
    // ---- shares of a segment's length ----

    const float FirstCut = 0.25f, SecondCut = 0.75f; // where its corners are cut
    const float NearStart = 0.1f, NearEnd = 0.9f; // where points are added

    /// <summary>If the list has only two points, inserts the middle between them. Changes the list itself.</summary>
    public static List<Vector3> EnsureMinimumThreePoints(List<Vector3> points)
    {
        if (points.Count == 2)
            points.Insert(1, Vector3.Lerp(points[0], points[1], 0.5f));
        return points;
    }

    /// <summary>Cuts off corners that are nearly right-angled. Slight bends and sharp turns back aren't changed.</summary>
    public static List<Vector3> InterpolateCorners(List<Vector3> linePoints, float dotProductLimit, float interpolationDistance)
    {
        var result = new List<Vector3>(linePoints.Count + 4) { linePoints[0] };
        for (var i = 1; i + 1 < linePoints.Count; i++)
        {
            var before = linePoints[i - 1];
            var corner = linePoints[i];
            var after = linePoints[i + 1];
            var turn = PointFilter.Straightness(before, corner, after);
            if (turn > -dotProductLimit && turn < dotProductLimit)
            {
                result.Add(Towards(corner, before, interpolationDistance));
                result.Add(Towards(corner, after, interpolationDistance));
            }
            else
                result.Add(corner);
        }
        result.Add(linePoints[^1]);
        return result;
    }

    /// <summary>Moves a point towards another one, but not farther than half the distance.</summary>
    static Vector3 Towards(Vector3 from, Vector3 to, float distance) =>
        Vector3.Lerp(from, to, Math.Clamp(MathF.Min(0.5f, distance / Vector3.Distance(from, to)), 0, 1));

    /// <summary>Cuts every corner of a line. <paramref name="minEdgeLength"/> isn't used.</summary>
    public static List<Vector3> ChaukinSmooth(List<Vector3> linePoints, float minEdgeLength)
    {
        var result = new List<Vector3>(linePoints.Count * 2) { linePoints[0] };
        for (var i = 1; i + 1 < linePoints.Count; i++)
        {
            result.Add(Vector3.Lerp(linePoints[i], linePoints[i - 1], FirstCut));
            result.Add(Vector3.Lerp(linePoints[i], linePoints[i + 1], SecondCut));
        }
        result.Add(linePoints[^1]);
        return result;
    }

    /// <summary>
    /// Cuts the corners of a ring, except at edges that are longer than the limit. Each iteration doubles the number of points.
    /// </summary>
    public static List<Vector3> SmoothPolygon(List<Vector3> polygonPoints, int iterations, float maxEdgeLength)
    {
        for (; iterations > 0; iterations--)
        {
            var pass = new List<Vector3>(polygonPoints.Count * 2);
            for (var i = 0; i < polygonPoints.Count; i++)
            {
                var a = polygonPoints[i];
                var b = polygonPoints[(i + 1) % polygonPoints.Count];
                var isShort = Vector3.Distance(a, b) < maxEdgeLength;
                pass.Add(isShort ? Vector3.Lerp(a, b, FirstCut) : a);
                pass.Add(isShort ? Vector3.Lerp(a, b, SecondCut) : b);
            }
            polygonPoints = pass;
        }
        return polygonPoints;
    }

    /// <summary>If an inner point is too near to the one before it, moves it halfway towards that one.</summary>
    public static List<Vector3> AverageClosePoints(List<Vector3> linePoints, float toleranceDistance)
    {
        if (linePoints.Count < 2)
            return linePoints;
        var result = new List<Vector3>(linePoints);
        for (var i = 1; i + 1 < linePoints.Count; i++)
            if (linePoints[i].IsCloseToDistance(linePoints[i - 1], toleranceDistance))
                result[i] = Vector3.Lerp(linePoints[i - 1], linePoints[i], 0.5f);
        return result;
    }

    /// <summary>Adds a point near both ends of each segment. In the result, points between two segments are contained twice.</summary>
    public static Vector3[] SmoothLine(Vector3[] linePoints, int iterations)
    {
        for (; iterations > 0; iterations--)
        {
            var pass = new List<Vector3>(linePoints.Length * 4);
            for (var i = 1; i < linePoints.Length; i++)
            {
                var a = linePoints[i - 1];
                var b = linePoints[i];
                pass.AddRange(a, Vector3.Lerp(a, b, NearStart), Vector3.Lerp(a, b, NearEnd), b);
            }
            linePoints = [.. pass];
        }
        return linePoints;
    }

    /// <summary>
    /// If the first or the last segment is shorter than <paramref name="minDistance"/>, lengthens it. Changes the list itself.
    /// </summary>
    public static void EnsureEndsegmentSpacing(List<Vector3>? points, float minDistance)
    {
        if (points is not { Count: > 1 })
            return;
        HandleSegmentSpacing(points, 0, 1, minDistance);
        HandleSegmentSpacing(points, points.Count - 1, points.Count - 2, minDistance);
    }

    /// <summary>Moves the target away from the anchor until it has the required distance.</summary>
    public static void HandleSegmentSpacing(List<Vector3> points, int anchorIdx, int targetIdx, float minDistance)
    {
        var anchor = points[anchorIdx];
        var target = points[targetIdx];
        if (!anchor.IsCloseToDistance(target, minDistance))
            return;
        var direction = (target - anchor).Normalized();
        points[targetIdx] = anchor + (direction == Vector3.Zero ? Vector3.UnitZ : direction) * minDistance;
    }
}
