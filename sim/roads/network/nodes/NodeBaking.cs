namespace Streethaul.Sim.Roads;

/// <summary>Completes a node before baking: generates ids, and collects data about its paths.</summary>
public static class NodeBaking
{
    /// <summary>Gives ids to the lanes without one or, if forced, new ids to all lanes. Returns true if any lane got one.</summary>
    public static bool GenerateIds(this TrafficNode node, bool force = false)
    {
        var generated = false;
        foreach (var (laneIndex, external, lane) in node.GetLanes(includeExternal: true, checkForExist: true))
        {
            if (lane!.UniqueID != 0 && !force)
                continue;
            lane.UniqueID = UniqueIdUtils.GetUniqueID(node, node.GetLanePosition(laneIndex, external));
            generated = true;
        }
        return generated;
    }

    internal static void Complete(this TrafficNode node)
    {
        var subNodes = TrafficNodeSubNodeType.None;
        foreach (var (path, _, external) in node.GetPaths(includeExternal: true))
        {
            path.BakePathLength();
            foreach (var waypoint in path.WayPoints.Where(waypoint => waypoint.SpawnNode))
            {
                subNodes |= external ? TrafficNodeSubNodeType.Outer : TrafficNodeSubNodeType.Inner;
                waypoint.GenerateId();
            }
        }
        node.SubNodeType = subNodes;
        node.GenerateIds();
        node.LogMistakes();
    }

    /// <summary>Removes the stored crossings of the node's paths.</summary>
    public static void ClearIntersectionLanes(this TrafficNode node)
    {
        foreach (var lanes in (ReadOnlySpan<List<LaneArray>>)[node.Lanes, node.ExternalLanes])
            for (var lane = 0; lane < lanes.Count; lane++)
                for (var i = 0; i < lanes[lane].paths.Count; i++)
                    if (lanes[lane].paths[i] is { IsDestroyed: false } path)
                        path.ForgetIntersects();
                    else
                        Log.Info(
                            $"TrafficNode. {node.Object.Name} {ObjectUtils.InstanceIdText} {node.InstanceId} lane {lane} local index {i} path is null"
                            + TrafficObjectFinderMessage.GetMessage());
    }
}
