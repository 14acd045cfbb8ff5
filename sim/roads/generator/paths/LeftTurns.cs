/*
 * Gives one lane its left turns. JoinLane calls it after the straight paths, because with a custom
 * target the result depends on whether the node has one. In template mode, the target is the next
 * node in the list and the turn data sets how many lanes turn and how many paths each gets.
 */
namespace Streethaul.Sim.Roads;

/// <summary>
/// Creates left turns from the lanes next to the middle of the road. A bent road has only these, even if it bends to the right.
/// </summary>
static class LeftTurns
{
    const float MaxTurnAngle = 120;

    public static List<Path> TryToCreateLeftTurnPath(AutoPathPass pass, TrafficNode node, int laneIndex, TrafficNode? customTarget)
    {
        var creator = pass.Creator;
        if (creator.IsStraightRoad || pass.Nodes.Count < 2)
            return [];
        var target = customTarget ?? pass.GetNext(node, 1);
        var turns = creator.GetTurnData(pass.Nodes.IndexOf(node));
        // Lane 0 is next to the middle, so a LeftTurnCount of 2 lets lanes 0 and 1 turn.
        var lanesMayTurn = customTarget is null
            ? laneIndex < turns.LeftTurnCount || pass.Nodes.Count == 2
            : laneIndex == 0 || !pass.NodeHasStraightPath;
        if (!lanesMayTurn || !target.AvailableForInnerConnection() || !LiesToTheLeft(creator, node, target))
            return [];

        var pathCount = customTarget is null ? Math.Min(turns.LaneLeftTurnConnectionCount, target.LaneCount) : 1;
        List<Path> paths = [];
        for (var i = 0; i < pathCount; i++)
        {
            var lane = laneIndex + i;
            if (lane >= target.GetLaneCount(externalLanes: true))
                break;
            if (customTarget is not null && pass.IsConnectedToLane(target, lane))
                continue;
            // Checked last because it also stores the connection.
            if (pass.AvailableConnection(node, laneIndex, target, lane))
                paths.Add(pass.CreatePath(PathDirectionType.Left, "PathLeftTurn", node, target, laneIndex, lane));
        }
        return paths;
    }

    /// <summary>
    /// Left is negative: -90 passes, -130 doesn't.
    /// </summary>
    static bool LiesToTheLeft(RoadSegmentCreator creator, TrafficNode node, TrafficNode target) =>
        creator.roadSegmentType == RoadSegmentType.TurnRoad
        || PathCurves.GetSignedAngleRelativeNextTrafficNode(node, target) is > -MaxTurnAngle and < -StraightPaths.MinTurnAngle;
}
