using System.Runtime.InteropServices;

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
        var end = target.CrosswalkNodeLeft!;
        var turn = FindTurn(segment, source, target);
        var besideTurn = source.CrosswalkOffset.X + source.LaneWidth * 0.5f;
        if (segment.NodeCount > 2 && IsRoundTheBack(source, target))
        {
            var corner = PedestrianNodeUtils.CreateLinePoints(turn, spacing, besideTurn, skipEdges: true);
            if (LiesOnLanes(segment, [start.Position, .. corner, end.Position], source.LaneWidth))
                return;
        }
        lines.Connect(segment, start, end, turn, spacing, start.Width, besideTurn, chanceToSpawn: 0);
    }

    /// <summary>
    /// The turn beside the kerb. Where a street only bends, its pavements follow the bend even if no car can drive there, such as beside a
    /// one-way street. Between other roads that no turn connects, the walkway is straight.
    /// </summary>
    static List<Vector3> FindTurn(RuntimeSegmentCustom segment, TrafficNodeData source, TrafficNodeData target)
    {
        var path = segment.TryToGetPath(
            source,
            source.GetLaneCount(external: false) - 1,
            target.GetLaneCount(external: true) - 1,
            target);
        if (path is not null)
            return path.Waypoints;
        return segment.NodeCount == 2
            ? CurvedCorners.GetTurn(OutermostLane(source, side: -1), OutermostLane(target, side: 1), -source.Forward, -target.Forward)
            : [];
    }

    static Vector3 OutermostLane(TrafficNodeData node, int side) =>
        node.Position + node.Right * ((node.CalculatedRouteWidth - node.LaneWidth / 2) * side);

    /// <summary>
    /// Whether all roads leave to one side, and these two are the outer ones: the next road to the left is then to the right. There may be
    /// no corner between them, but only lanes.
    /// </summary>
    static bool IsRoundTheBack(TrafficNodeData source, TrafficNodeData target) => Angles.Turn(source.Forward, target.Forward) > 0;

    static bool LiesOnLanes(RuntimeSegmentCustom segment, Vector3[] walkway, float laneWidth)
    {
        const float onKerb = 0.1f; // metres
        return segment.AllPaths.Exists(path => PathHelper.TryGetPathIntersection(
            walkway,
            CollectionsMarshal.AsSpan(path.Waypoints),
            laneWidth / 2 - onKerb,
            out _,
            out _,
            out _));
    }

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
