using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The point where a straight line on the mesh has hit its border.</summary>
/// <param name="Normal">Points away from the wall.</param>
public readonly record struct NavigationHit(Vector3 Position, Vector3 Normal, float Distance);

static class SurfaceRay
{
    const int MostPolygons = 1000; // a limit, since a ray through a corner could circle that corner without end

    /// <summary>Follows a straight line from polygon to polygon. Returns false if it reaches the target.</summary>
    public static bool Cast(NavigationLocation start, Vector3 target, int areaMask, out NavigationHit hit)
    {
        var offset = (target - start.Position).OnGround();
        var polygon = start.Polygon!;
        for (var i = 0; i < MostPolygons; i++)
        {
            var share = FindExit(polygon, start.Position, offset, out var edge);
            if (share >= 1)
                break;
            var border = start.Position + offset * share;
            if (FindNeighbour(polygon, edge, border, areaMask) is { } next)
            {
                polygon = next;
                continue;
            }
            var (from, to) = polygon.Edge(edge);
            hit = new NavigationHit(border with { Y = polygon.Height }, (to - from).LeftOnGround().Normalized(), offset.Length() * share);
            return true;
        }
        hit = default;
        return false;
    }

    /// <summary>The share of the line at which it leaves the polygon; 1 if it ends inside.</summary>
    static float FindExit(NavigationPolygon polygon, Vector3 start, Vector3 offset, out int edge)
    {
        float least = 1;
        edge = -1;
        for (var i = 0; i < 3; i++)
        {
            var (from, to) = polygon.Edge(i);
            var outward = (to - from).RightOnGround();
            var speed = Vector3.Dot(outward, offset);
            if (speed <= 1e-6f)
                continue;
            var share = MathF.Max(0, Vector3.Dot(outward, from - start) / speed);
            if (share >= least)
                continue;
            least = share;
            edge = i;
        }
        return least;
    }

    static NavigationPolygon? FindNeighbour(NavigationPolygon polygon, int edge, Vector3 point, int areaMask)
    {
        foreach (var portal in polygon.Portals)
        {
            if (portal.Edge != edge || (portal.To.AreaBit & areaMask) == 0)
                continue;
            var edgeOffset = (portal.Right - portal.Left).OnGround();
            var share = Vector3.Dot(point - portal.Left, edgeOffset) / edgeOffset.LengthSquared();
            var margin = 0.01f / edgeOffset.Length();
            if (share >= -margin && share <= 1 + margin)
                return portal.To;
        }
        return null;
    }
}
