using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Inside or outside by counting the edges that a ray crosses on its way out of the tile.</summary>
static class BoundedRay
{
    /// <summary>Askew, so that it never runs along a street grid or through a row of corners.</summary>
    public static readonly Vector3 Direction = new(0.5372248f, 0, 0.84343904f);

    /// <summary>From the point to the border of the square round the origin.</summary>
    public static Edge From(Vector3 point, float tileExtends)
    {
        var reach = MathF.Min((tileExtends - point.X) / Direction.X, (tileExtends - point.Z) / Direction.Z);
        return new Edge(point, point + Direction * reach);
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
