namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Decides what cars do at the end of a road that meets no other.</summary>
sealed class RoadEnds(RawRoadBuild build)
{
    public void SetDeadEnd(RuntimeSegmentCustom straight)
    {
        foreach (var node in straight.Nodes)
        {
            if (node.ConnectedExternalNode is null)
                SetDeadEnd(node);
            // The link isn't needed any more: the road manager joins ends by their position when the road is added to the running city.
            node.ConnectedExternalNode = null;
        }
    }

    void SetDeadEnd(TrafficNodeData node)
    {
        if (build.Settings.DeadEndType == DeadEndType.DestroyVehicle)
            node.NodeType = TrafficNodeType.DestroyVehicle;
        if (build.Settings.DeadEndType != DeadEndType.UTurn)
            return;
        if (node.IsOneWay)
        {
            if (node.IsEndOfOneWay)
                node.NodeType = TrafficNodeType.DestroyVehicle;
            return;
        }
        for (var lane = 0; lane < node.LaneCount; lane++)
        {
            var path = build.Generator.CreateUTurnPath(node, lane, external: true);
            path.SetSpeedLimitByKmh(build.Settings.TurnSpeedLimit);
            node.Owner!.AddPath(node, path);
        }
    }
}
