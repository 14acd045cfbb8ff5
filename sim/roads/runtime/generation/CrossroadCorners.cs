namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Adds crosswalks to a junction, and walkways round its corners.</summary>
sealed class CrossroadCorners(PedestrianLines lines)
{
    public void AddTo(RuntimeSegmentCustom segment, RuntimeGenerationUtils.GenerationSettings settings)
    {
        foreach (var node in segment.Nodes)
            if (node.AddPedestrianNodes)
                lines.AddCrosswalk(node, settings.NodeWidth);
        foreach (var node in segment.Nodes)
            if (node.AddPedestrianNodes)
                ConnectClosestNode(segment, node, settings.NodeSpacing);
    }

    /// <summary>
    /// Adds a walkway from a node's crosswalk round the corner to that of the next road, beside the turn between them. It starts at
    /// the right end of the crosswalk, so that each corner is built once.
    /// </summary>
    void ConnectClosestNode(RuntimeSegmentCustom segment, TrafficNodeData source, float spacing)
    {
        var start = source.CrosswalkNodeRight!;
        if (FindNextCrosswalk(segment, source) is not var (target, end))
            return;
        var turn = segment.TryToGetPath(
            source,
            source.GetLaneCount(external: false) - 1,
            target.GetLaneCount(external: true) - 1,
            target);
        var besideTurn = source.CrosswalkOffset.X + source.LaneWidth * 0.5f;
        lines.Connect(segment, start, end, turn?.Waypoints, spacing, start.Width, besideTurn, chanceToSpawn: 0);
    }

    /// <summary>
    /// Finds the end of another crosswalk that is nearest to the right end of this one. Ends that are nearer to its left end don't count,
    /// unless only two roads meet and there is no other end.
    /// </summary>
    static (TrafficNodeData Node, PedestrianNodeData End)? FindNextCrosswalk(RuntimeSegmentCustom segment, TrafficNodeData source)
    {
        var start = source.CrosswalkNodeRight!.Position;
        var otherSide = source.CrosswalkNodeLeft!.Position;
        (TrafficNodeData, PedestrianNodeData)? nearest = null;
        var least = float.MaxValue;
        foreach (var node in segment.Nodes)
        {
            if (node == source)
                continue;
            for (var i = 0; i < 2; i++)
            {
                if (node.GetCrosswalkNode(i) is not { } end)
                    continue;
                var distance = Vector3.DistanceSquared(end.Position, start);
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
        var other = segment.Nodes[1 - source.LocalNodeIndex];
        return other.CrosswalkNodeLeft is { } end ? (other, end) : null;
    }
}
