/*
 * Gives one lane its right turns, as the last step of JoinLane. Lanes are matched from the edge of
 * the road inwards, so the lane numbers of the two nodes are shifted by the difference of their
 * lane counts. In template mode the turn data limits the turning lanes and the paths of each; with
 * a custom target there is at most one path per call.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Creates right turns from the lanes at the edge of the road to those at the edge of the other road.</summary>
static class RightTurns
{
    const float MaxTurnAngle = 120;

    public static List<Path> TryToCreateRightPath(AutoPathPass pass, TrafficNode node, int laneIndex, TrafficNode? customTarget)
    {
        var creator = pass.Creator;
        if (creator.IsStraightRoad || creator.roadSegmentType == RoadSegmentType.TurnRoad || pass.Nodes.Count < 2)
            return [];
        // Wraps round to the node one step back: with 4 nodes, node 1 gets (1 + 3) % 4 = 0.
        var target = customTarget ?? pass.GetNext(node, pass.Nodes.Count - 1);
        var turns = creator.GetTurnData(pass.Nodes.IndexOf(node));
        // The highest lanes are at the edge: with 3 lanes and a RightTurnCount of 1, only lane 2
        // turns.
        var lanesMayTurn = customTarget is null
            ? laneIndex >= node.LaneCount - turns.RightTurnCount || pass.Nodes.Count == 2
            : laneIndex == node.LaneCount - 1 || pass.LaneIsEmpty;
        var angle = PathCurves.GetSignedAngleRelativeNextTrafficNode(node, target);
        if (!lanesMayTurn || !target.AvailableForInnerConnection() || angle is <= StraightPaths.MinTurnAngle or >= MaxTurnAngle)
            return [];

        var entryCount = target.GetLaneCount(externalLanes: true);
        // Lane 2 of 3 leads to lane 1 of 2. Lane 0 would give -1, so it has no counterpart and
        // gets no turn.
        var outermost = laneIndex - node.LaneCount + target.LaneCount;
        if (outermost < 0 || outermost >= entryCount)
            return [];
        var pathCount = customTarget is null ? Math.Clamp(turns.LaneRightTurnConnectionCount, 0, target.LaneCount) : 1;
        List<Path> paths = [];
        for (var i = 0; i < pathCount; i++)
        {
            var lane = GetTargetLane(i);
            if (lane < 0 || lane >= entryCount)
                continue;
            if (customTarget is not null && pass.IsConnectedToLane(target, lane))
                continue;
            if (pass.AvailableConnection(node, laneIndex, target, lane))
                paths.Add(pass.CreatePath(PathDirectionType.Right, "PathRightTurn", node, target, laneIndex, lane));
        }
        return paths;

        int GetTargetLane(int i)
        {
            // The lane is the same for each i, so AvailableConnection lets only one path through.
            if (pass.IsSubLane(target))
                return outermost;
            if (!pass.IsSubLane(node))
                return outermost - i;
            return customTarget is null ? target.LaneCount - 1 - i : outermost;
        }
    }
}
