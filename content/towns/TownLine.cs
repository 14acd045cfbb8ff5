using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Finds the way of a line of public transport from stop to stop and back to the first, on the lanes of a finished town.</summary>
static class TownLine
{
    public static TrafficPublicRoute Add(SceneObject parent, IReadOnlyList<TrafficNode> stops, Action<TrafficPublicRoute> set)
    {
        var line = parent.Scene.Create("Line", parent).Add(set);
        var search = new RouteSearch<Path>(200);
        for (var i = 0; i < stops.Count; i++)
            foreach (var path in Between(search, stops[i], stops[(i + 1) % stops.Count])) line.AddPath(path);
        return line;
    }

    static IEnumerable<Path> Between(RouteSearch<Path> search, TrafficNode from, TrafficNode to)
    {
        search.Begin(from.GetAnyPath(external: false)!, 0);
        while (search.TryTakeBest(out var path))
        {
            if (path.ConnectedTrafficNode == to || path.ConnectedTrafficNode?.MergeNode == to) return search.WayTo(path);
            foreach (var next in WaysOnFrom(path)) search.Relax(path, next, path.PathLength, 0);
        }
        throw new InvalidOperationException($"No way leads from {from.Object.Name} to {to.Object.Name}");
    }

    /// <summary>The paths that begin where this one ends, on the same lane.</summary>
    static IEnumerable<Path> WaysOnFrom(Path path)
    {
        if (path.ConnectedTrafficNode is not { } node) yield break; // out of a parking place
        var crossesOver = !path.IsExternal && !node.NodeIsMerged && node.HasLeftLanes;
        if (!path.IsExternal && node.NodeIsMerged) node = node.MergeNode!;
        foreach (var (next, lane, external) in node.GetPaths(includeExternal: true))
            if (external == crossesOver && lane == Math.Max(path.ConnectedLaneIndex, 0)) yield return next;
    }
}
