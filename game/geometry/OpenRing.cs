using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Rings come with or without their first point repeated at the end; inside the kit they never repeat it.</summary>
static class OpenRing
{
    /// <summary>The number of points without a repeat that is exact.</summary>
    public static int Count(Vector2[] ring) => Count(ring, float.Epsilon);

    /// <summary>The number of points without a repeat that lies closer than the given squared distance.</summary>
    public static int Count(Vector2[] ring, float squaredDistance) =>
        ring.Length > 1 && Vector2.DistanceSquared(ring[0], ring[^1]) < squaredDistance ? ring.Length - 1 : ring.Length;
}
