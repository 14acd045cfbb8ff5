using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Connects polygons whose edges lie on each other, completely or in part.</summary>
static class PolygonJoints
{
    /// <summary>Edges that are this close count as touching, in metres. Rounding to whole centimetres can separate them.</summary>
    public const float Gap = 0.03f;

    const float NarrowestOpening = 0.02f; // metres; it can be small, since the mesh already keeps an agent's radius from walls

    public static void Join((NavigationPolygon Polygon, int Edge) one, (NavigationPolygon Polygon, int Edge) other)
    {
        var (a, b) = one.Polygon.Edge(one.Edge);
        var (c, d) = other.Polygon.Edge(other.Edge);
        if (MathF.Abs(a.Y - c.Y) > WalkableOutline.StepHeight)
            return;
        var direction = (b - a).OnGround();
        var length = direction.Length();
        direction /= length;
        var side = direction.RightOnGround();
        if (MathF.Abs(Vector3.Dot(c - a, side)) > Gap || MathF.Abs(Vector3.Dot(d - a, side)) > Gap)
            return;
        // Neighbours run along their common edge in opposite directions.
        var from = MathF.Max(0, Vector3.Dot((d - a).OnGround(), direction));
        var to = MathF.Min(length, Vector3.Dot((c - a).OnGround(), direction));
        if (to - from < NarrowestOpening)
            return;
        var start = a + direction * from;
        var end = a + direction * to;
        one.Polygon.Portals.Add(new NavigationPortal(other.Polygon, one.Edge, end, start));
        other.Polygon.Portals.Add(new NavigationPortal(one.Polygon, other.Edge, start with { Y = c.Y }, end with { Y = c.Y }));
    }
}
