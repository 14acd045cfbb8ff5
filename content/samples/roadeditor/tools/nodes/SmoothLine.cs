using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>
/// The middle of a bent road as a chain of curves. Every third control point is a knot, through which the road leads. The
/// points beside a knot are its handles: they lie on one line with it, so that the road never has a corner.
/// </summary>
static class SmoothLine
{
    const float PointEvery = 5; // metres between waypoints
    const int LeastPoints = 6, MostPoints = 40; // of one curve

    public static bool Is(Path path) => path.PathCurveType == PathCurveType.BezierQuad && path.Nodes.Count % 3 == 1;

    public static bool IsKnot(int point) => point % 3 == 0;

    /// <summary>Puts waypoints on the line, as many as its length needs.</summary>
    public static void Spread(Path path)
    {
        var curves = path.Nodes.Count / 3;
        var length = 0f;
        for (var knot = 3; knot < path.Nodes.Count; knot += 3)
            length += Vector3.Distance(path.Nodes[knot - 3].Position, path.Nodes[knot].Position);
        path.WayPointsCountPerCurve = Math.Clamp((int)(length / curves / PointEvery), LeastPoints, MostPoints);
        path.CreatePath();
    }

    /// <summary>Where the line passes the place. Its shape stays. Returns the new knot.</summary>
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
        Spread(path);
        return first + 3;

        Vector3 At(int point) => path.Nodes[first + point].Position;
    }

    /// <summary>The first point of the curve that passes nearest, and how far along it that is.</summary>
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
        Spread(path);
    }

    /// <summary>A knot takes its handles with it, and a handle turns the one opposite.</summary>
    public static void Move(Path path, int point, Vector3 place)
    {
        var way = place - path.Nodes[point].Position;
        path.Nodes[point].Position = place;
        if (IsKnot(point))
        {
            path.Nodes[point - 1].Position += way;
            path.Nodes[point + 1].Position += way;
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
