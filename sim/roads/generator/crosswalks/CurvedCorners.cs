namespace Streethaul.Sim.Roads;

/// <summary>Creates walkways along the kerb from one crosswalk to the next.</summary>
public static class CurvedCorners
{
    const int CurvePointCount = 10;

    /// <summary>Cosine of the sharpest bend that a walkway may have.</summary>
    const float SharpestBend = 0.2f;

    /// <summary>A direct connection is a straight walkway without nodes between its ends.</summary>
    public static void CreateCurvedCornerConnection(this RoadSegmentCreator creator, bool connectCrosswalks, bool directConnection)
    {
        creator.IterateAllNodes(node =>
        {
            CleanConnection(creator, node.GetCrosswalkNode(0));
            CleanConnection(creator, node.GetCrosswalkNode(1));
        });
        creator.IterateAllNodes(node =>
        {
            if (node.GetCrosswalkNode(0) is not { } inner || node.GetCrosswalkNode(1) is not { } external)
                return;
            ConnectClosestNode(creator, node, inner, external, connectCrosswalks, directConnection);
            ConnectClosestNode(creator, node, external, inner, connectCrosswalks, directConnection);
        });
    }

    /// <summary>Keeps links to other road pieces.</summary>
    static void CleanConnection(RoadSegmentCreator creator, PedestrianNode? node)
    {
        foreach (var other in node?.DefaultConnectedPedestrianNodes.ToArray() ?? [])
            if (other.Exists()
                && other.ConnectedTrafficNode is { } road
                && road != node!.ConnectedTrafficNode
                && creator.createdTrafficNodes.Contains(road))
                node.RemoveConnection(other);
    }

    static void ConnectClosestNode(
        RoadSegmentCreator creator,
        TrafficNode sourceNode,
        PedestrianNode node1,
        PedestrianNode node2,
        bool connectCrosswalks,
        bool directConnection)
    {
        if (!node1.Object.IsActive)
            return;
        var candidate = FindNeighbour(creator, sourceNode, node1, node2);
        if (candidate is not { Object.IsActive: true, ConnectedTrafficNode: { } targetNode })
            return;
        if (!connectCrosswalks)
            node1.RemoveConnection(candidate);
        else if (directConnection)
            node1.AddConnection(candidate);
        // Each corner is built once, from the end beside the inner lanes.
        else if (node1 == sourceNode.GetCrosswalkNode(0))
            ConnectRoundCorner(creator, sourceNode, targetNode, node1, candidate);
    }

    /// <summary>
    /// Returns the end of another crosswalk to which the walkway from the first node leads. In a piece with two nodes, it is the end on the
    /// same side of the road. In other pieces, it is the nearest end, unless that is closer to the second node.
    /// </summary>
    static PedestrianNode? FindNeighbour(RoadSegmentCreator creator, TrafficNode sourceNode, PedestrianNode node1, PedestrianNode node2)
    {
        var position = node1.Transform.Position;
        var closest = creator.createdTrafficNodes
            .Where(other => other.Exists() && other != sourceNode)
            .SelectMany(other => new[] { other.GetCrosswalkNode(0), other.GetCrosswalkNode(1) })
            .OfType<PedestrianNode>()
            .Where(end => Vector3.DistanceSquared(position, end.Transform.Position) < Vector3.DistanceSquared(
                node2.Transform.Position,
                end.Transform.Position))
            .MinBy(end => Vector3.DistanceSquared(position, end.Transform.Position));
        var followsRoad = !creator.IsCustom(includeStraight: true)
            || creator.Crosswalks.crosswalkConnectionType == CrosswalkConnectionType.AlongPath;
        if (creator.TrafficNodeCount != 2 || closest is null && !followsRoad)
            return closest;
        var otherNode = creator.createdTrafficNodes[sourceNode == creator.createdTrafficNodes[0] ? 1 : 0];
        return otherNode.GetCrosswalkNode(1 - sourceNode.GetCrosswalkNodeIndex(node1));
    }

    static void ConnectRoundCorner(
        RoadSegmentCreator creator,
        TrafficNode sourceNode,
        TrafficNode targetNode,
        PedestrianNode node1,
        PedestrianNode node2)
    {
        var settings = creator.Crosswalks;
        var besideLane = settings.customCrossWalkOffset.X + creator.customLaneWidth / 2 + settings.lineNodeOffset;
        var curve = GetOuterLane(sourceNode, targetNode);
        var points = PedestrianNodeUtils.CreateLinePoints(curve, settings.lineInterval, besideLane, skipEdges: true);
        DropPointsBehindEnds(points, node1.Transform.Position, node2.Transform.Position);
        creator.ConnectThrough(points, node1, node2, settings.lineNodeChanceSpawn);
    }

    /// <summary>The line on which a car would turn beside the kerb, even if no path leads there.</summary>
    static List<Vector3> GetOuterLane(TrafficNode sourceNode, TrafficNode targetNode)
    {
        var sourceLane = sourceNode.GetLaneCount(externalLanes: false) - 1;
        var targetLane = targetNode.GetLaneCount(externalLanes: true) - 1;
        if (sourceNode.TryToGetPath(sourceLane, targetLane, targetNode, externalDirection: false) is { } path)
            return [.. path.WaypointPositionArray];
        return GetTurn(
            GetOutermostLane(sourceNode, side: -1),
            GetOutermostLane(targetNode, side: 1),
            -sourceNode.Transform.Forward,
            -targetNode.Transform.Forward);
    }

    /// <summary>A curve that starts in one direction, and ends against the other.</summary>
    internal static List<Vector3> GetTurn(Vector3 start, Vector3 end, Vector3 direction, Vector3 back)
    {
        var corner = PathAttachHelper.GetSplineCornerPoint(start, end, direction, back, allowClosestPoint: true);
        return [.. Bezier.GetCurvePoints(start, corner, end, CurvePointCount), end];
    }

    static Vector3 GetOutermostLane(TrafficNode node, int side) =>
        node.Transform.Position + node.Transform.Right * ((node.CalculatedRouteWidth - node.LaneWidth / 2) * side);

    /// <summary>Removes the first and last points if the walkway would have to turn back at them.</summary>
    static void DropPointsBehindEnds(List<Vector3> points, Vector3 start, Vector3 end)
    {
        while (points.Count > 1 && !IsGentleBend(points[0] - start, points[1] - points[0]))
            points.RemoveAt(0);
        while (points.Count > 1 && !IsGentleBend(points[^1] - end, points[^2] - points[^1]))
            points.RemoveAt(points.Count - 1);
    }

    static bool IsGentleBend(Vector3 previous, Vector3 next) => Vector3.Dot(previous.Normalized(), next.Normalized()) > SharpestBend;
}
