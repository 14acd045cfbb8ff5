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
    /// Finds the crosswalk of the next road round the junction, and the end of it that lies towards this road. Distances don't tell which
    /// road is next: where two leave side by side, their crosswalks overlap. The roads are sorted by direction, so that each is the next
    /// of only one other, even where a street is doubled.
    /// </summary>
    static (TrafficNodeData Node, PedestrianNodeData End)? FindNextCrosswalk(RuntimeSegmentCustom segment, TrafficNodeData source)
    {
        var middle = segment.Nodes.Aggregate(Vector3.Zero, static (sum, node) => sum + node.Position) / segment.NodeCount;
        var round = segment.Nodes
            .Where(static node => node.CrosswalkNodeLeft is not null)
            .OrderBy(node => Angles.Turn(node.Position - middle, Vector3.UnitX))
            .ToList();
        var next = round[(round.IndexOf(source) + 1) % round.Count];
        return next == source ? null : (next, next.CrosswalkNodeLeft!);
    }
}
