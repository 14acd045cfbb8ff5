using System.Numerics;

namespace Streethaul.Engine;

public static class GeometryUtils
{
    /// <summary>
    /// Finds the points at which two infinite lines are nearest to each other. Each line is given by two
    /// points. Returns false if they are parallel.
    /// </summary>
    public static bool SegmentSegmentCPA(out Vector3 c0, out Vector3 c1, Vector3 p0, Vector3 p1, Vector3 q0, Vector3 q1)
    {
        var u = p1 - p0;
        var v = q1 - q0;
        var w = p0 - q0;
        float a = Vector3.Dot(u, u), b = Vector3.Dot(u, v), c = Vector3.Dot(v, v);
        float d = Vector3.Dot(u, w), e = Vector3.Dot(v, w);
        var determinant = a * c - b * b;
        var meet = determinant != 0;
        c0 = p0 + u * (meet ? (b * e - c * d) / determinant : 0);
        c1 = q0 + v * (meet ? (a * e - b * d) / determinant : d / b);
        return meet;
    }
}
