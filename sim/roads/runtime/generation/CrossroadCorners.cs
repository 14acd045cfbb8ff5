namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Adds crosswalks to a junction, and walkways round its corners.</summary>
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
    /// Adds a walkway from a node's crosswalk round the corner to that of the next road, beside the turn between them. It starts at
    /// the right end of the crosswalk, so that each corner is built once.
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

    /// <summary>The nearest end of another crosswalk that isn't nearer to the left end of the node's own crosswalk.</summary>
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
