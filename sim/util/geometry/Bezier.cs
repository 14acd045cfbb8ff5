/*
 * Turns an index into the curve fraction index / segmentCount and blends the control points with
 * weights for that fraction, keeping no state between calls.
 */
namespace Streethaul.Sim;

/// <summary>Points of Bezier curves. "Cube" means a curve with three control points, "Quad" one with four.</summary>
public static class Bezier
{
    public const int SEGMENT_COUNT = 10;

    public static Vector3 CalculateCubeBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2)
    {
        var u = 1 - t;
        // The weights add up to 1: at t = 0.5 they are 0.25, 0.5 and 0.25.
        return u * u * p0 + 2 * u * t * p1 + t * t * p2;
    }

    public static Vector3 CalculateQuadBezierPoint(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
    {
        var u = 1 - t;
        return u * u * u * p0 + 3 * u * u * t * p1 + 3 * u * t * t * p2 + t * t * t * p3;
    }

    /// <summary>The points don't include the end of the curve.</summary>
    public static Vector3[] GetCurvePoints(Vector3 p0, Vector3 p1, Vector3 p2, int segmentCount = SEGMENT_COUNT)
    {
        var points = new Vector3[segmentCount];
        // With 10 segments the last t is 0.9, so a caller that needs p2 must add it.
        for (var i = 0; i < segmentCount; i++)
            points[i] = GetCurvePoint(p0, p1, p2, i, segmentCount);
        return points;
    }

    /// <summary>
    /// Without the cast, integer division would give 0 for each index below segmentCount. An index
    /// equal to segmentCount yields p2.
    /// </summary>
    public static Vector3 GetCurvePoint(Vector3 p0, Vector3 p1, Vector3 p2, int index, int segmentCount = SEGMENT_COUNT) =>
        CalculateCubeBezierPoint(index / (float)segmentCount, p0, p1, p2);

    public static Vector3 GetCurvePoint(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3, int index, int segmentCount = SEGMENT_COUNT) =>
        CalculateQuadBezierPoint(index / (float)segmentCount, p0, p1, p2, p3);
}
