namespace Streethaul.Sim.Roads;

/// <summary>The paths of a piece by the lane on which they end.</summary>
public sealed class IncomingPaths
{
    readonly Dictionary<(TrafficNode Node, int Lane), List<Path>> paths = [];

    internal void Add(Path path)
    {
        if (path.ConnectedTrafficNode is not { } node)
            return;
        if (!paths.TryGetValue((node, path.ConnectedLaneIndex), out var list))
            paths[(node, path.ConnectedLaneIndex)] = list = [];
        list.TryToAdd(path);
    }

    internal void Remove(Path path) => paths.GetValueOrDefault((path.ConnectedTrafficNode!, path.ConnectedLaneIndex))?.Remove(path);

    public int CountAt(TrafficNode node, int lane) => paths.GetValueOrDefault((node, lane))?.Count ?? 0;
}
