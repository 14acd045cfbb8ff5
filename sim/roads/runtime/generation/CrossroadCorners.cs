namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Lets people cross the roads of a crossroad and walk round its corners.</summary>
sealed class CrossroadCorners(PedestrianLines lines)
{
    public void AddTo(RuntimeSegmentCustom segment, RuntimeGenerationUtils.GenerationSettings settings)
    {
        foreach (TrafficNodeData node in segment.Nodes)
            if (node.AddPedestrianNodes)
                lines.AddCrosswalk(node, settings.NodeWidth);
        foreach (TrafficNodeData node in segment.Nodes)
            if (node.AddPedestrianNodes)
                ConnectClosestNode(segment, node, settings.NodeSpacing);
    }

    /// <summary>
    /// Leads from a node's crosswalk round the corner to that of the next road, beside the turn between them. Each corner is built
    /// once, from the right end of a crosswalk.
    /// </summary>
    void ConnectClosestNode(RuntimeSegmentCustom segment, TrafficNodeData source, float spacing)
    {
        PedestrianNodeData start = source.CrosswalkNodeRight!;
        if (FindNextCrosswalk(segment, source) is not var (target, end))
            return;
        PathData? turn = segment.TryToGetPath(
            source,
            source.GetLaneCount(external: false) - 1,
            target.GetLaneCount(external: true) - 1,
            target);
        float besideTurn = source.CrosswalkOffset.X + source.LaneWidth * 0.5f;
        lines.Connect(segment, start, end, turn?.Waypoints, spacing, start.Width, besideTurn, chanceToSpawn: 0);
    }

    /// <summary>The end of another crosswalk that is nearest, unless it is nearer to the other end of the node's own one.</summary>
    static (TrafficNodeData Node, PedestrianNodeData End)? FindNextCrosswalk(RuntimeSegmentCustom segment, TrafficNodeData source)
    {
        Vector3 start = source.CrosswalkNodeRight!.Position;
        Vector3 otherSide = source.CrosswalkNodeLeft!.Position;
        (TrafficNodeData, PedestrianNodeData)? nearest = null;
        float least = float.MaxValue;
        foreach (TrafficNodeData node in segment.Nodes)
        {
            if (node == source)
                continue;
            for (int i = 0; i < 2; i++)
            {
                if (node.GetCrosswalkNode(i) is not { } end)
                    continue;
                float distance = Vector3.DistanceSquared(end.Position, start);
                if (distance >= least || distance >= Vector3.DistanceSquared(end.Position, otherSide))
                    continue;
                least = distance;
                nearest = (node, end);
            }
        }
        return nearest ?? OppositeOfJoint(segment, source);
    }

    static (TrafficNodeData, PedestrianNodeData)? OppositeOfJoint(RuntimeSegmentCustom segment, TrafficNodeData source)
    {
        if (segment.NodeCount != 2)
            return null;
        TrafficNodeData other = segment.Nodes[1 - source.LocalNodeIndex];
        return other.CrosswalkNodeLeft is { } end ? (other, end) : null;
    }
}
