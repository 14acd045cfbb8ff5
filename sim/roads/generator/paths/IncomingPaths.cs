/*
 * Groups paths by target node and lane, so that LaneReconnection can find lanes that no path
 * reaches and SelfIntersections can spare the last path into a lane.
 */
namespace Streethaul.Sim.Roads;

/// <summary>The paths of a piece by the lane on which they end.</summary>
public sealed class IncomingPaths
{
    readonly record struct LaneOfNode(TrafficNode Node, int Lane);

    readonly Dictionary<LaneOfNode, List<Path>> paths = [];

    internal void Add(Path path)
    {
        if (path.ConnectedTrafficNode is not { } node)
            return;
        var end = new LaneOfNode(node, path.ConnectedLaneIndex);
        if (!paths.TryGetValue(end, out var list))
            paths[end] = list = [];
        list.TryToAdd(path);
    }

    /// <summary>
    /// The key is read from the path again, so its target must not have changed since Add.
    /// </summary>
    internal void Remove(Path path) => paths.GetValueOrDefault(new(path.ConnectedTrafficNode!, path.ConnectedLaneIndex))?.Remove(path);

    public int CountAt(TrafficNode node, int lane) => paths.GetValueOrDefault(new(node, lane))?.Count ?? 0;
}
