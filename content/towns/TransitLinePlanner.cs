using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Plans the route of a line of public transport: from stop to stop, and back to the first.</summary>
static class TransitLinePlanner
{
    /// <summary>
    /// Metres along a road at which a lane change starts. A bus that waits for a gap has left the junction behind it, and has room to
    /// change.
    /// </summary>
    public const float ChangeStart = 12;
    public const float ChangeEnd = 32; // metres along the road

    /// <summary>A line changes lanes only if that saves a detour longer than this, in metres.</summary>
    const float ChangeCost = 50;

    /// <param name="changesLanes">Whether vehicles change lanes where their own lane doesn't lead to the next stop.</param>
    public static TrafficPublicRoute Add(
        Town town,
        IReadOnlyList<TrafficNode> stops,
        bool changesLanes,
        Action<TrafficPublicRoute> set)
    {
        var parent = town.FinishedRoads.Object;
        var search = new RouteSearch<Path>(200);
        List<Path> paths = [];
        List<string> missing = [];
        for (var i = 0; i < stops.Count; i++)
        {
            var from = stops[i];
            var to = stops[(i + 1) % stops.Count];
            if (Find(search, from, to, changesLanes) is { } found)
                paths.AddRange(found);
            else
                missing.Add($"No route leads from {town.Describe(from.Transform.Position)} to {town.Describe(to.Transform.Position)}");
        }
        if (missing.Count > 0)
            throw new InvalidOperationException(string.Join(Environment.NewLine, missing));

        var line = parent.Scene.Create("Line", parent).Add<TrafficPublicRoute>(route =>
        {
            route.sourceOffset = ChangeStart;
            route.targetOffset = ChangeEnd;
        });
        set(line);
        SetPaths(line, paths, town);
        return line;
    }

    /// <summary>
    /// Sets all paths at once, because a line may drive through a street twice, or back along it. A route to which they are added one by
    /// one leaves out the second time, and takes the way back for a lane change.
    /// </summary>
    static void SetPaths(TrafficPublicRoute line, List<Path> paths, Town town)
    {
        line.Restore(paths, []);
        for (var i = 1; i < paths.Count; i++)
            if (LanesBeside(paths[i - 1]).Contains(paths[i]))
                line.AddRouteTransition(paths[i - 1], paths[i]);
        for (var i = 0; i < paths.Count; i++)
            if (line.GetTransition(paths[i], isSource: true) is { } change && change.TargetPath != paths[(i + 1) % paths.Count])
                throw new InvalidOperationException($"A line that drives twice along the lane at {town.Describe(paths[i].StartPosition)} "
                    + "has to change lanes there both times or never");
    }

    /// <summary>Returns the paths from one stop to the next, or null if there is no route.</summary>
    static IEnumerable<Path>? Find(RouteSearch<Path> search, TrafficNode from, TrafficNode to, bool changesLanes)
    {
        search.Begin(InnermostFrom(from), 0);
        while (search.TryTakeBest(out var path))
        {
            if (path.ConnectedTrafficNode == to || path.ConnectedTrafficNode?.MergeNode == to)
                return search.RouteTo(path);
            foreach (var next in PathsAfter(path))
                search.Relax(path, next, path.PathLength, 0);
            if (!changesLanes)
                continue;
            foreach (var beside in LanesBeside(path))
                search.Relax(path, beside, ChangeCost, 0);
        }
        return null;
    }

    static Path InnermostFrom(TrafficNode node)
    {
        var innermost = node.GetAnyPath(external: false)!;
        foreach (var (path, lane, _) in node.GetPaths(includeExternal: false))
            if (lane == innermost.SourceLaneIndex && path.ConnectedLaneIndex < innermost.ConnectedLaneIndex)
                innermost = path;
        return innermost;
    }

    /// <summary>Returns the paths that begin where this one ends, on the same lane.</summary>
    public static IEnumerable<Path> PathsAfter(Path path)
    {
        if (path.ConnectedTrafficNode is not { } node)
            yield break; // the path leaves a parking place
        var crossesOver = !path.IsExternal && !node.NodeIsMerged && node.HasLeftLanes;
        if (!path.IsExternal && node.NodeIsMerged)
            node = node.MergeNode!;
        foreach (var (next, lane, external) in node.GetPaths(includeExternal: true))
            if (external == crossesOver && lane == Math.Max(path.ConnectedLaneIndex, 0))
                yield return next;
    }

    /// <summary>Returns the parallel lanes of a straight road, if it is long enough for a lane change.</summary>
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
