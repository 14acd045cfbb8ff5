using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Finds the way of a line of public transport from stop to stop and back to the first, on the lanes of a finished town.</summary>
static class TownLine
{
    // Metres along a road: from where a lane change starts to where it ends, and what a detour may cost before
    // a line prefers to change lanes. A bus that waits for a gap has left the junction behind it.
    const float ChangeStart = 12, ChangeEnd = 32, ChangeCost = 50;

    /// <param name="changesLanes">Where the lane that it is on doesn't lead to the next stop.</param>
    public static TrafficPublicRoute Add(
        SceneObject parent,
        IReadOnlyList<TrafficNode> stops,
        bool changesLanes,
        Action<TrafficPublicRoute> set)
    {
        var line = parent.Scene.Create("Line", parent).Add<TrafficPublicRoute>(route =>
        {
            route.sourceOffset = ChangeStart;
            route.targetOffset = ChangeEnd;
        });
        set(line);
        var search = new RouteSearch<Path>(200);
        for (var i = 0; i < stops.Count; i++)
            foreach (var path in Between(search, stops[i], stops[(i + 1) % stops.Count], changesLanes))
                line.AddPath(path);
        return line;
    }

    static IEnumerable<Path> Between(RouteSearch<Path> search, TrafficNode from, TrafficNode to, bool changesLanes)
    {
        search.Begin(InnermostFrom(from), 0);
        while (search.TryTakeBest(out var path))
        {
            if (path.ConnectedTrafficNode == to || path.ConnectedTrafficNode?.MergeNode == to)
                return search.WayTo(path);
            foreach (var next in WaysOnFrom(path))
                search.Relax(path, next, path.PathLength, 0);
            if (!changesLanes)
                continue;
            foreach (var beside in LanesBeside(path))
                search.Relax(path, beside, ChangeCost, 0);
        }
        throw new InvalidOperationException($"No way leads from {from.Object.Name} to {to.Object.Name}");
    }

    static Path InnermostFrom(TrafficNode node)
    {
        var innermost = node.GetAnyPath(external: false)!;
        foreach (var (path, lane, _) in node.GetPaths(includeExternal: false))
            if (lane == innermost.SourceLaneIndex && path.ConnectedLaneIndex < innermost.ConnectedLaneIndex)
                innermost = path;
        return innermost;
    }

    /// <summary>The paths that begin where this one ends, on the same lane.</summary>
    public static IEnumerable<Path> WaysOnFrom(Path path)
    {
        if (path.ConnectedTrafficNode is not { } node)
            yield break; // out of a parking place
        var crossesOver = !path.IsExternal && !node.NodeIsMerged && node.HasLeftLanes;
        if (!path.IsExternal && node.NodeIsMerged)
            node = node.MergeNode!;
        foreach (var (next, lane, external) in node.GetPaths(includeExternal: true))
            if (external == crossesOver && lane == Math.Max(path.ConnectedLaneIndex, 0))
                yield return next;
    }

    /// <summary>Those of a straight road that is long enough to change to them.</summary>
    static IEnumerable<Path> LanesBeside(Path path)
    {
        if (path.SourceTrafficNode is not { } node || path.ConnectedTrafficNode is null || path.PathLength < ChangeEnd)
            yield break;
        foreach (var (beside, lane, external) in node.GetPaths(includeExternal: true))
            if (external == path.IsExternal && lane != path.SourceLaneIndex && beside.ConnectedTrafficNode == path.ConnectedTrafficNode
                && beside.ConnectedLaneIndex == lane && path.ConnectedLaneIndex == path.SourceLaneIndex)
                yield return beside;
    }
}
