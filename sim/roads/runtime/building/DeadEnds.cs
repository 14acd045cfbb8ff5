namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Says what cars do at the ends of a road that meet no other.</summary>
sealed class DeadEnds(RawRoadBuild build)
{
    public void SetDeadEnd(RuntimeSegmentCustom straight)
    {
        foreach (TrafficNodeData node in straight.Nodes)
        {
            // Once in the world, nodes find each other by their place.
            if (node.ConnectedExternalNode is null)
                SetDeadEnd(node);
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
        for (int lane = 0; lane < node.LaneCount; lane++)
        {
            PathData path = build.Generator.CreateUTurnPath(node, lane, external: true);
            path.SetSpeedLimitByKmh(build.Settings.TurnSpeedLimit);
            node.Owner!.AddPath(node, path);
        }
    }
}
