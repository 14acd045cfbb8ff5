/*
 * Links one lane of a traffic node with the node ahead of it, as long as the way there bends by
 * less than MinTurnAngle. TryToCreateStraightPath picks the target, checks the angle and chooses
 * lanes on the target; CreatePath then builds each path with the creator's speed limit for
 * straight roads. An empty list means that no straight path fits.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Creates paths that lead straight on, or nearly.</summary>
static class StraightPaths
{
    public const float MinTurnAngle = 20;
    /// <summary>
    /// From this angle up to just below MinTurnAngle, to either side, a path counts as bent: 4
    /// degrees is Forward, 12 is bent, and 20 gives no path.
    /// </summary>
    const float MinBezierStraightAngle = 5;

    /// <summary>Without a custom target, the path leads to the opposite node.</summary>
    public static List<Path> TryToCreateStraightPath(AutoPathPass pass, TrafficNode node, int laneIndex, TrafficNode? customTarget)
    {
        var creator = pass.Creator;
        var count = pass.Nodes.Count;
        if (count < 2 || count < 3 && !creator.IsStraightRoad && !creator.IsCustom(includeStraight: false))
            return [];
        var isRoad = creator.IsStraightRoad || count == 2 && customTarget is null;
        var target = isRoad ? pass.GetNext(node, 1) : customTarget ?? GetNodeAcross(pass, node);
        // With an angle of 0, a road is neither rejected as a turn nor treated as bent, however
        // its nodes are rotated.
        var angle = isRoad ? 0 : PathCurves.GetSignedAngleRelativeNextTrafficNode(node, target);
        if (MathF.Abs(angle) >= MinTurnAngle || !target.AvailableForInnerConnection())
            return [];

        var isBent = MathF.Abs(angle) >= MinBezierStraightAngle;
        var leansRight = isBent && angle > 0;
        var entryCount = target.GetLaneCount(externalLanes: true);
        var pathCount = customTarget is null && creator.roadSegmentType == RoadSegmentType.MergeStraightRoad ? target.LaneCount : 1;
        List<Path> paths = [];
        for (var i = 0; i < pathCount; i++)
        {
            var lane = laneIndex + i;
            if (leansRight && customTarget is not null)
            {
                // Matches lanes from the highest index down instead of from 0: lane 2 of 3 leads
                // to lane 2 - 3 + 2 = 1 of 2, while lane 0 gives -1 and so no path.
                lane = laneIndex - node.LaneCount + target.LaneCount;
                if (lane < 0 || lane >= entryCount)
                    return [];
            }
            if (customTarget is null)
                lane = Math.Clamp(lane, 0, entryCount - 1);
            else if (lane >= entryCount || pass.IsConnectedToLane(target, lane))
                continue;
            if (pass.AvailableConnection(node, laneIndex, target, lane))
                paths.Add(CreatePath(pass, node, target, laneIndex, lane, isBent));
        }
        return paths;
    }

    /// <summary>In a piece with three arms, the first and the last one are opposite each other.</summary>
    static TrafficNode GetNodeAcross(AutoPathPass pass, TrafficNode node) =>
        pass.Nodes.Count == 3 && node == pass.Nodes[2] ? pass.Nodes[0] : pass.GetNext(node, 2);

    static Path CreatePath(AutoPathPass pass, TrafficNode node, TrafficNode target, int laneIndex, int targetLane, bool isBent)
    {
        var path = pass.CreatePath(
            isBent ? PathDirectionType.Right : PathDirectionType.Forward,
            "PathStraight",
            node,
            target,
            laneIndex,
            targetLane);
        path.PathRoadType = PathRoadType.StraightRoad;
        path.PathSpeedLimit = pass.Creator.Paths.straightRoadPathSpeedLimit;
        path.ResetSpeedLimit();
        return path;
    }
}
