using System.Numerics;

namespace Streethaul.Engine;

public enum NavigationPolygonType
{
    Ground = 0,
    OffMeshConnection = 1,
}

/// <summary>
/// A level triangle of a navigation mesh, with connections to its neighbours. It becomes invalid when its tile is built again.
/// </summary>
public sealed class NavigationPolygon
{
    readonly Vector3[] corners;

    /// <param name="corners">The three corners, counter-clockwise if x points right and z up.</param>
    internal NavigationPolygon(Vector3[] corners, int area)
    {
        this.corners = corners;
        AreaBit = 1 << area;
        Bounds = Bounds.Around(corners);
    }

    public NavigationPolygonType Type => NavigationPolygonType.Ground;

    internal int AreaBit { get; }
    internal Bounds Bounds { get; }
    internal List<NavigationPortal> Portals { get; } = new(3);
    internal bool IsRemoved { get; set; }
    internal float Height => corners[0].Y;

    /// <summary>The start and end of one edge. Edge i runs from corner i to the next corner.</summary>
    internal (Vector3 Start, Vector3 End) Edge(int index) => (corners[index], corners[(index + 1) % 3]);

    internal Vector3 ClosestPoint(Vector3 point)
    {
        var closest = point with { Y = Height };
        var nearest = float.MaxValue;
        var isInside = true;
        for (var i = 0; i < 3; i++)
        {
            var (start, end) = Edge(i);
            var edge = end - start;
            if (Vector3.Dot(edge.RightOnGround(), point - start) <= 0)
                continue;
            isInside = false;
            var share = Math.Clamp(Vector3.Dot((point - start).OnGround(), edge) / edge.LengthSquared(), 0, 1);
            var onEdge = start + edge * share;
            var distance = Vector3.DistanceSquared(onEdge.OnGround(), point.OnGround());
            if (distance >= nearest)
                continue;
            nearest = distance;
            closest = onEdge;
        }
        return isInside ? point with { Y = Height } : closest;
    }
}

/// <summary>The part of an edge that two neighbouring polygons share, so that agents can cross it.</summary>
readonly record struct NavigationPortal(NavigationPolygon To, int Edge, Vector3 Left, Vector3 Right);

/// <summary>A point on the mesh. It is invalid if it has no polygon, or if the polygon has been removed.</summary>
public readonly record struct NavigationLocation(NavigationPolygon? Polygon, Vector3 Position)
{
    public bool IsValid => Polygon is { IsRemoved: false };
}
