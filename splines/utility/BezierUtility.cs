using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Computes points and directions on Bezier curves.</summary>
public static class BezierUtility
{
    public static Vector3 Linear(Vector3 a, Vector3 b, float t) => a * (1 - t) + b * t;

    public static Vector3 Quadratic(Vector3 a, Vector3 at, Vector3 b, float t)
    {
        var u = 1 - t;
        return a * (u * u) + at * (2 * u * t) + b * (t * t);
    }

    /// <param name="ata">The forward handle of the start anchor.</param>
    /// <param name="btb">The backward handle of the end anchor.</param>
    public static Vector3 Cubic(Vector3 a, Vector3 ata, Vector3 btb, Vector3 b, float t)
    {
        var u = 1 - t;
        return a * (u * u * u) + ata * (3 * u * u * t) + btb * (3 * u * t * t) + b * (t * t * t);
    }

    /// <summary>The direction of the curve as a unit vector; zero where the curve has no direction.</summary>
    public static Vector3 GetDirection(Vector3 a, Vector3 ata, Vector3 btb, Vector3 b, float t)
    {
        var u = 1 - t;
        return GeneralUtility.Unit((ata - a) * (3 * u * u) + (btb - ata) * (6 * u * t) + (b - btb) * (3 * t * t));
    }
}
