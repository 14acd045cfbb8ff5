using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Tests whether a point lies inside an area, by counting the edges that are crossed by a ray from the point to a place outside the area.
/// </summary>
static class BoundedRay
{
    /// <summary>
    /// The direction is oblique, because a ray along a street grid could run exactly through corners, which would be counted wrongly.
    /// </summary>
    public static readonly Vector3 Direction = new(0.5372248f, 0, 0.84343904f);

    /// <summary>Returns the ray from the point to the border of the first tile, whose middle is the scene's origin.</summary>
    public static Edge From(Vector3 point, float tileExtends)
    {
        var length = MathF.Min((tileExtends - point.X) / Direction.X, (tileExtends - point.Z) / Direction.Z);
        return new Edge(point, point + Direction * length);
    }

    public static int CountCrossings(in Edge ray, ReadOnlySpan<Edge> edges)
    {
        var count = 0;
        foreach (ref readonly var edge in edges)
            if (SegmentCrossing.Exists(edge, ray))
                count++;
        return count;
    }
}
