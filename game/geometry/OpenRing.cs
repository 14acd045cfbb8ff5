using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Counts the points of a ring. Some rings repeat their first point at the end, which isn't counted.</summary>
static class OpenRing
{
    /// <summary>The number of points. The last one isn't counted if it equals the first.</summary>
    public static int Count(Vector2[] ring) => Count(ring, float.Epsilon);

    /// <summary>
    /// The number of points. The last one isn't counted if its squared distance from the first is less than the given one.
    /// </summary>
    public static int Count(Vector2[] ring, float squaredDistance) =>
        ring.Length > 1 && Vector2.DistanceSquared(ring[0], ring[^1]) < squaredDistance ? ring.Length - 1 : ring.Length;
}
