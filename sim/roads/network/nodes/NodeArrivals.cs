namespace Streethaul.Sim.Roads;

/// <summary>Finds the paths that end at a node.</summary>
public static class NodeArrivals
{
    /// <summary>
    /// The paths from neighbouring pieces, and those from the node's own junction if allowed. If forced, the search compares all existing
    /// paths; otherwise, it does so only if it finds nothing nearer, or if the road is one-way.
    /// </summary>
    public static List<Path> GetAllConnectedOuterPaths(this TrafficNode node, bool allowCrossroadPath = false, bool forceSearch = false)
    {
        if (node.IsOneWay || forceSearch)
            return FindEverywhere(node, allowCrossroadPath);
        List<Path> found = [.. GetFromNeighbours(node).Distinct()];
        if (allowCrossroadPath && node.TrafficLightCrossroad is { } crossroad)
            foreach (var other in crossroad.TrafficNodes)
                if (other != node)
                    other.IterateAllPaths(path =>
                    {
                        if (path.ConnectedTrafficNode == node)
                            found.Add(path);
                    }, includeExternal: false);
        return found.Count > 0 ? found : FindEverywhere(node, allowCrossroadPath);
    }

    static IEnumerable<Path> GetFromNeighbours(TrafficNode node)
    {
        foreach (var (path, _, isWayOut) in node.GetPaths(includeExternal: true))
        {
            if (!isWayOut || !path.ConnectedTrafficNode.Exists())
                continue;
            foreach (var (back, _, external) in path.ConnectedTrafficNode.GetPaths(includeExternal: true))
                if (external && back.ConnectedTrafficNode == node)
                    yield return back;
        }
    }

    static List<Path> FindEverywhere(TrafficNode node, bool allowCrossroadPath)
    {
        var left = allowCrossroadPath ? null : node.TrafficLightCrossroad;
        return [.. ObjectUtils.FindObjectsOfType<Path>().Where(path =>
            path.ConnectedTrafficNode == node && path.SourceTrafficNode is { } source
            && source.Exists() && left?.TrafficNodes.Contains(source) != true)];
    }
}
