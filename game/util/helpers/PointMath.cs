using System.Numerics;

namespace Streethaul.Util;

// Calculations with numbers, points and lists of points.
public static partial class Helpers
{
    public static double Clamp01(double t) => t < 0 ? 0 : t > 1 ? 1 : t;

    /// <summary>Maps x from the range between a and b to the range between c and d. The result never lies outside of that range.</summary>
    public static float Remap(float x, float a, float b, float c, float d)
    {
        var t = a == b ? 0 : Math.Clamp((x - a) / (b - a), 0, 1);
        return c + (d - c) * t;
    }

    public static int GetMaximumAsIndex(float v1, float v2, float v3) => v1 > v2 && v1 > v3 ? 0 : v2 > v1 && v2 > v3 ? 1 : 2;

    public static Vector3 Min(Vector3 a, Vector3 b) => Vector3.Min(a, b);
    public static Vector3 Max(Vector3 a, Vector3 b) => Vector3.Max(a, b);

    /// <summary>Returns x and z of each point, one after the other.</summary>
    public static double[] FlattenVector3Array(Vector3[] points)
    {
        var flat = new double[points.Length * 2];
        for (var i = 0; i < points.Length; i++)
        {
            flat[2 * i] = points[i].X;
            flat[2 * i + 1] = points[i].Z;
        }
        return flat;
    }

    /// <summary>The corners of a square on the ground. The centre's height is ignored.</summary>
    public static Vector3[] GetSquarePointsAround(Vector3 center, float extends) =>
    [
        new(center.X - extends, 0, center.Z - extends), new(center.X + extends, 0, center.Z - extends),
        new(center.X + extends, 0, center.Z + extends), new(center.X - extends, 0, center.Z + extends),
    ];

    /// <summary>Points of a circle at the centre's height, clockwise from north.</summary>
    public static Vector3[] GetCirclePointsAround(Vector3 center, float radius, int pointsPerHalf) =>
        [.. Enumerable.Range(0, 2 * pointsPerHalf).Select(i => MathF.SinCos(MathF.PI * i / pointsPerHalf))
            .Select(a => center + new Vector3(a.Sin, 0, a.Cos) * radius)];

    public static float CalculateDistance(Vector3[] points)
    {
        var distance = 0f;
        for (var i = 1; i < points.Length; i++)
            distance += Vector3.Distance(points[i - 1], points[i]);
        return distance;
    }

    public static Vector3 CalculateCentroid(IReadOnlyList<Vector3> points)
    {
        var sum = Vector3.Zero;
        for (var i = 0; i < points.Count; i++)
            sum += points[i];
        return sum / points.Count;
    }
}
