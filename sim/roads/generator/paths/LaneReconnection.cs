/*
 * Fills the gaps that the turn rules leave, in two rounds: first the lanes leading into a node
 * that no path reaches, then the lanes leading out that have no path. ConnectLanes joins such a
 * lane with all partner nodes that aren't ignored, and ConnectLane picks the direction and the
 * second lane and stores the path at its source node. AutoPaths runs this before
 * ClearSelfIntersection, which thins out paths that cross as a result.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Connects lanes that got no path from the rules for turns, so that every car can drive on.</summary>
public static class LaneReconnection
{
    const float MinTurnAngle = 30;

    public static void ReconnectMissingLanes(this RoadSegmentCreator creator)
    {
        // Counted once, before anything is added, so the paths created below don't appear in these
        // counts.
        var incoming = creator.GetAllPathsConnectedToNodes();
        TrafficNode[] nodes = [.. creator.createdTrafficNodes];
        foreach (var node in nodes)
            if (node.HasLeftLanes)
                ConnectLanes(
                    node,
                    node.GetLaneCount(externalLanes: true),
                    lane => incoming.CountAt(node, lane) > 0,
                    nodes.Where(other => other.HasRightLanes),
                    (other, lane) => creator.ConnectLane(other, node, lane, inverse: true));
        // Comes second because the first round also adds paths to source lanes, which may already
        // give them a way out.
        foreach (var node in nodes)
            if (node.HasRightLanes)
                ConnectLanes(
                    node,
                    node.GetLaneCount(externalLanes: false),
                    lane => node.LaneExist(lane, externalDirection: false, checkForEmptyPaths: true),
                    nodes.Where(other => other.HasLeftLanes),
                    (other, lane) => creator.ConnectLane(node, other, lane, inverse: false));

        void ConnectLanes(
            TrafficNode node,
            int laneCount,
            Func<int, bool> isServed,
            IEnumerable<TrafficNode> partners,
            Action<TrafficNode, int> connect)
        {
            // Stays false only if no lane had a path and there was no partner to connect, which is
            // the case for TurnBack.
            var anyServed = false;
            TrafficNode[] others = [.. partners.Where(other => other != node && !creator.IsIgnored(node, other))];
            for (var lane = 0; lane < laneCount; lane++)
            {
                var hasPath = isServed(lane);
                if (!hasPath)
                    foreach (var other in others)
                        connect(other, lane);
                anyServed |= hasPath || others.Length > 0;
            }
            if (!anyServed)
                TurnBack(creator, node);
        }
    }

    /// <summary>Cars turn round if they can't drive on otherwise, or if nobody else would reach the lanes that lead in here.</summary>
    static void TurnBack(RoadSegmentCreator creator, TrafficNode node)
    {
        if (node.IsOneWay)
            return;
        for (var lane = 0; lane < node.LaneCount; lane++)
            creator.ConnectLane(node, node, lane, inverse: false);
    }

    /// <summary>The given lane belongs to the first node or, if inverse, to the target. The lane at the other node is calculated.</summary>
    public static void ConnectLane(
        this RoadSegmentCreator creator,
        TrafficNode sourceNode,
        TrafficNode targetNode,
        int connectedLaneIndex,
        bool inverse)
    {
        var sourceCount = sourceNode.GetLaneCount(externalLanes: false);
        var targetCount = targetNode.GetLaneCount(externalLanes: true);
        // Without this, Math.Clamp below would throw, as its upper bound would be -1.
        if (sourceCount == 0 || targetCount == 0)
            return;
        var isSelf = sourceNode == targetNode;
        var direction = isSelf ? PathDirectionType.Left : GetDirection(sourceNode, targetNode);

        var sourceLane = connectedLaneIndex;
        var targetLane = connectedLaneIndex;
        if (direction == PathDirectionType.Right)
        {
            // Lanes are counted from the middle of the road, but right turns lead along its edge.
            if (inverse)
                sourceLane += sourceCount - targetCount;
            else
                targetLane += targetCount - sourceCount;
        }
        // For a right turn from 3 lanes to 2, source lane 2 gives target lane 2 + 2 - 3 = 1, edge
        // to edge, while lane 0 gives -1 and is clamped to 0. In other directions the index is
        // kept, so lane 2 is clamped to 1.
        sourceLane = Math.Clamp(sourceLane, 0, sourceCount - 1);
        targetLane = Math.Clamp(targetLane, 0, targetCount - 1);

        var curve = isSelf ? TurnCurveType.BezierQuad : creator.Paths.turnCurveType;
        var path = creator.CreatePath(direction, sourceNode, targetNode, curve, sourceLane, targetLane, arc: isSelf);
        sourceNode.AddPath(path, sourceLane);
        path.Object.Name += $"_{sourceLane}";
    }

    /// <summary>
    /// The angle is measured at the target, looking into the piece, so the sides are swapped: a
    /// source 90 degrees to the right there means that the car turns left. Exactly 30 degrees
    /// either way still counts as straight on.
    /// </summary>
    static PathDirectionType GetDirection(TrafficNode sourceNode, TrafficNode targetNode) =>
        Angles.Turn(-targetNode.Transform.Forward, (sourceNode.Transform.Position - targetNode.Transform.Position).Normalized()) switch
        {
            > MinTurnAngle => PathDirectionType.Left,
            < -MinTurnAngle => PathDirectionType.Right,
            _ => PathDirectionType.Forward,
        };
}
