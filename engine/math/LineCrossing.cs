using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Calculates where two straight lines cross, as seen from above.</summary>
public static class LineCrossing
{
    /// <summary>
    /// Each line is given by two of its points. The crossing is returned as its place along both lines, from 0 at the first point to 1 at
    /// the second. Below 0 or above 1, it lies beyond these points. Parallel lines return false. It is calculated in double precision, so
    /// that a crossing in one of the points isn't found just beyond it.
    /// </summary>
    public static bool Find(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, out float alongA, out float alongB)
    {
        var (aX, aZ) = ((double)a1.X - a2.X, (double)a1.Z - a2.Z);
        var (bX, bZ) = ((double)b1.X - b2.X, (double)b1.Z - b2.Z);
        var (betweenX, betweenZ) = ((double)a1.X - b1.X, (double)a1.Z - b1.Z);
        var divisor = aX * bZ - aZ * bX;
        alongA = (float)((betweenX * bZ - betweenZ * bX) / divisor);
        alongB = (float)((aZ * betweenX - aX * betweenZ) / divisor);
        return divisor != 0;
    }
}
