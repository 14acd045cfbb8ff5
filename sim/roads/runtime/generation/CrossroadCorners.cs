namespace Streethaul.Sim.Roads.Runtime;

/// <summary>Adds crosswalks to a junction, and walkways round its corners.</summary>
sealed class CrossroadCorners(PedestrianLines lines)
{
    public void AddTo(RuntimeSegmentCustom segment, RuntimeGenerationUtils.GenerationSettings settings)
    {
        foreach (var node in segment.Nodes)
            if (node.AddPedestrianNodes)
                lines.AddCrosswalk(node, settings.NodeWidth);
        var round = SortRound(segment);
        foreach (var node in segment.Nodes)
            if (node.AddPedestrianNodes && round[(round.IndexOf(node) + 1) % round.Count] is var next && next != node)
                Connect(segment, node, next, settings.NodeSpacing);
    }

    /// <summary>
    /// Adds a walkway from a node's crosswalk round the corner to that of the next road, beside the turn between them. It starts at
    /// the right end of the crosswalk, so that each corner is built once.
    /// </summary>
    void Connect(RuntimeSegmentCustom segment, TrafficNodeData source, TrafficNodeData target, float spacing)
    {
        var start = source.CrosswalkNodeRight!;
        var turn = segment.TryToGetPath(
            source,
            source.GetLaneCount(external: false) - 1,
            target.GetLaneCount(external: true) - 1,
            target);
        if (turn is null && IsRoundTheBack(source, target))
            return;
        var besideTurn = source.CrosswalkOffset.X + source.LaneWidth * 0.5f;
        lines.Connect(segment, start, target.CrosswalkNodeLeft!, turn?.Waypoints, spacing, start.Width, besideTurn, chanceToSpawn: 0);
    }

    /// <summary>
    /// Whether all roads leave to one side, and these two are the outer ones: the next road to the left is then to the right. There is no
    /// corner between them, and a straight walkway from one crosswalk to the other would lie on the lanes of the junction. Opposite roads
    /// have a pavement between them even if no car can drive from one to the other, and so have the two halves of a doubled street.
    /// </summary>
    static bool IsRoundTheBack(TrafficNodeData source, TrafficNodeData target) =>
        Angles.Turn(source.Forward, target.Forward) is > CrossroadPaths.MinTurnAngle and < 180 - CrossroadPaths.MinTurnAngle;

    /// <summary>
    /// Sorts the roads that have a crosswalk by direction, so that each is the next of only one other, even where a street is doubled.
    /// Distances don't tell which road is next: where two leave side by side, their crosswalks overlap.
    /// </summary>
    static List<TrafficNodeData> SortRound(RuntimeSegmentCustom segment)
    {
        var middle = segment.Nodes.Aggregate(Vector3.Zero, static (sum, node) => sum + node.Position) / segment.NodeCount;
        return
        [
            .. segment.Nodes
                .Where(static node => node.CrosswalkNodeLeft is not null)
                .OrderBy(node => Angles.Turn(node.Position - middle, Vector3.UnitX)),
        ];
    }
}
