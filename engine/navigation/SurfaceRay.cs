using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The point where a straight line on the mesh has hit its border.</summary>
/// <param name="Normal">Points away from the wall.</param>
public readonly record struct NavigationHit(Vector3 Position, Vector3 Normal, float Distance);

static class SurfaceRay
{
    const int MostPolygons = 1000; // a ray through a corner could go round it for ever

    /// <summary>Follows a straight line from polygon to polygon. Returns false if it reaches the target.</summary>
    public static bool Cast(NavigationLocation start, Vector3 target, int areaMask, out NavigationHit hit)
    {
        var way = (target - start.Position).OnGround();
        var polygon = start.Polygon!;
        for (int i = 0; i < MostPolygons; i++)
        {
            float share = Leave(polygon, start.Position, way, out int edge);
            if (share >= 1)
                break;
            var border = start.Position + way * share;
            if (Across(polygon, edge, border, areaMask) is { } next)
            {
                polygon = next;
                continue;
            }
            var (from, to) = polygon.Edge(edge);
            hit = new NavigationHit(border with { Y = polygon.Height }, (to - from).LeftOnGround().Normalized(), way.Length() * share);
            return true;
        }
        hit = default;
        return false;
    }

    /// <summary>The share of the line at which it leaves the polygon; 1 if it ends inside.</summary>
    static float Leave(NavigationPolygon polygon, Vector3 start, Vector3 way, out int edge)
    {
        float least = 1;
        edge = -1;
        for (int i = 0; i < 3; i++)
        {
            var (from, to) = polygon.Edge(i);
            var outward = (to - from).RightOnGround();
            float speed = Vector3.Dot(outward, way);
            if (speed <= 1e-6f)
                continue;
            float share = MathF.Max(0, Vector3.Dot(outward, from - start) / speed);
            if (share >= least)
                continue;
            least = share;
            edge = i;
        }
        return least;
    }

    static NavigationPolygon? Across(NavigationPolygon polygon, int edge, Vector3 place, int areaMask)
    {
        foreach (var portal in polygon.Portals)
        {
            if (portal.Edge != edge || (portal.To.AreaBit & areaMask) == 0)
                continue;
            var way = (portal.Right - portal.Left).OnGround();
            float share = Vector3.Dot(place - portal.Left, way) / way.LengthSquared();
            float margin = 0.01f / way.Length();
            if (share >= -margin && share <= 1 + margin)
                return portal.To;
        }
        return null;
    }
}
