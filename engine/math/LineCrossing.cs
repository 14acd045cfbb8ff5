using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Calculates where two straight lines cross, as seen from above.</summary>
public static class LineCrossing
{
    /// <summary>
    /// Each line is given by two of its points. The crossing is returned as its place along both lines, from 0 at the first point to 1 at
    /// the second. Below 0 or above 1, it lies beyond these points. Parallel lines return false.
    /// </summary>
    public static bool Find(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, out float alongA, out float alongB)
    {
        var a = a1 - a2;
        var b = b1 - b2;
        var between = a1 - b1;
        var divisor = a.X * b.Z - a.Z * b.X;
        alongA = (between.X * b.Z - between.Z * b.X) / divisor;
        alongB = (a.Z * between.X - a.X * between.Z) / divisor;
        return divisor != 0;
    }
}
