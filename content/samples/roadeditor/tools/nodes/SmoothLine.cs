using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// The middle line of a bent road, as a chain of Bézier curves. Every third control point is a knot, through which the road leads. The
/// points beside a knot are its handles. They lie on a straight line with the knot, so that the road never has a corner.
/// </summary>
static class SmoothLine
{
    const float PointEvery = 5; // distance in metres between waypoints
    const int LeastPoints = 6, MostPoints = 40; // waypoints of one curve

    public static bool Is(Path path) => path.PathCurveType == PathCurveType.BezierQuad && path.Nodes.Count % 3 == 1;

    public static bool IsKnot(int point) => point % 3 == 0;

    /// <summary>Creates the waypoints of the line. Their number depends on its length.</summary>
    public static void CreateWaypoints(Path path)
    {
        var curves = path.Nodes.Count / 3;
        var length = 0f;
        for (var i = 1; i < path.Nodes.Count; i++)
            length += Vector3.Distance(path.Nodes[i - 1].Position, path.Nodes[i].Position);
        path.WayPointsCountPerCurve = Math.Clamp((int)(length / curves / PointEvery), LeastPoints, MostPoints);
        path.CreatePath();
    }

    /// <summary>
    /// Adds a knot at the point of the line nearest to the place, without changing its shape. Returns the number of the knot.
    /// </summary>
    public static int AddKnot(Path path, Vector3 place)
    {
        var (first, share) = Find(path, place);
        var a = At(0);
        var b = At(1);
        var c = At(2);
        var d = At(3);
        var ab = Vector3.Lerp(a, b, share);
        var bc = Vector3.Lerp(b, c, share);
        var cd = Vector3.Lerp(c, d, share);
        var before = Vector3.Lerp(ab, bc, share);
        var after = Vector3.Lerp(bc, cd, share);
        path.Nodes[first + 1].Position = ab;
        path.Nodes[first + 2].Position = cd;
        path.InsertNode(first + 2).Position = after;
        path.InsertNode(first + 2).Position = Vector3.Lerp(before, after, share);
        path.InsertNode(first + 2).Position = before;
        path.RenameNodes();
        CreateWaypoints(path);
        return first + 3;

        Vector3 At(int point) => path.Nodes[first + point].Position;
    }

    /// <summary>Returns the first control point of the nearest curve, and the position on this curve from 0 to 1.</summary>
    static (int First, float Share) Find(Path path, Vector3 place)
    {
        var near = PathHelper.GetAttachPoint(path, place, out var stretch);
        var stretches = path.WayPointsCountPerCurve - 1;
        var curve = Math.Min(stretch / stretches, path.Nodes.Count / 3 - 1);
        var from = path.WayPoints[stretch].Transform.Position;
        var to = path.WayPoints[stretch + 1].Transform.Position;
        var along = Vector3.Distance(from, near) / Math.Max(Vector3.Distance(from, to), 0.01f);
        return (curve * 3, Math.Clamp((stretch - curve * stretches + along) / stretches, 0.05f, 0.95f));
    }

    public static void RemoveKnot(Path path, int knot)
    {
        for (var i = 0; i < 3; i++)
            path.RemoveNodeAt(knot - 1, autoRecreatePath: false);
        path.RenameNodes();
        CreateWaypoints(path);
    }

    /// <summary>When a knot moves, its handles move with it. When a handle moves, the opposite one turns.</summary>
    public static void Move(Path path, int point, Vector3 place)
    {
        var offset = place - path.Nodes[point].Position;
        path.Nodes[point].Position = place;
        if (IsKnot(point))
        {
            path.Nodes[point - 1].Position += offset;
            path.Nodes[point + 1].Position += offset;
            return;
        }
        var side = point % 3 == 1 ? -1 : 1;
        if (point + 2 * side < 0 || point + 2 * side >= path.Nodes.Count)
            return;
        var knot = path.Nodes[point + side].Position;
        var opposite = path.Nodes[point + 2 * side];
        opposite.Position = knot + (knot - place).Normalized() * Vector3.Distance(knot, opposite.Position);
    }
}
