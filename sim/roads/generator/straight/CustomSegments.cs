namespace Streethaul.Sim.Roads;

/// <summary>Keeps a custom piece together when its nodes have been moved by hand.</summary>
public static class CustomSegments
{
    public static void UpdateSegmentNodes(this RoadSegmentCreator creator, TrafficNode relatedNode)
    {
        if (creator.roadSegmentType == RoadSegmentType.CustomSegment)
            creator.RecalculateCustomSegment();
        if (!creator.IsCustomStraight)
            return;
        creator.AttachInnerExternalPaths(relatedNode);
        creator.RecalculateCustomPath(recreatePath: false);
    }

    public static void RecalculateCustomSegment(this RoadSegmentCreator creator, bool ignoreCrosswalkFlag = false)
    {
        if (ignoreCrosswalkFlag || creator.roadSegmentCreatorConfig.AutoRecalculateCrosswalk)
            creator.ProcessCrosswalkConnections();
    }

    /// <summary>Fits the paths of a node to its lanes. The end of a one-way road has none into the piece.</summary>
    public static void UpdatePaths(this RoadSegmentCreator creator, TrafficNode trafficNode)
    {
        if (!trafficNode.HasRightLanes)
            trafficNode.ClearPaths(external: false, allowClearArray: true);
        creator.AttachDefaultPaths(trafficNode);
        creator.AttachInnerExternalPaths(trafficNode);
    }

    public static void AttachDefaultPaths(this RoadSegmentCreator creator, TrafficNode trafficNode) =>
        trafficNode.IterateAllPaths(path => path.AutoAttachToTrafficNodes(), includeExternal: false);

    public static void AttachInnerExternalPaths(this RoadSegmentCreator creator, TrafficNode trafficNode) =>
        trafficNode.IterateExternalPaths((path, laneIndex) =>
            path.AttachToTrafficNodes(laneIndex, sourceExternal: true, connectedExternal: true));

    // ---- the whole piece ----

    /// <summary>
    /// Moves a node, and fits all paths to its new place, also those to parking places. Their inner control points stay where they are.
    /// </summary>
    public static void MoveNode(this RoadSegmentCreator creator, TrafficNode trafficNode, Vector3 position, Quaternion rotation)
    {
        List<(Transform Point, Vector3 Place)> inner = [];
        trafficNode.IterateAllPaths(
            path => path.IterateNodes(point => inner.Add((point, point.Position)), skipEdges: true),
            includeExternal: true);
        Vector3 offset = position - trafficNode.Transform.Position;
        Quaternion turn = rotation * Quaternion.Inverse(trafficNode.Transform.Rotation);
        trafficNode.Transform.Place(position, rotation);
        foreach (var (point, place) in inner)
            point.Position = place;
        creator.UpdatePaths(includeOuter: true);
        creator.RecalcuteParkingPaths(trafficNode, offset, turn);
        creator.ReattachExitParkingPaths();
    }

    /// <summary>
    /// Fits every path of the piece to the nodes between which it leads. The outer ones are those between the piece and its neighbours.
    /// </summary>
    public static void UpdatePaths(this RoadSegmentCreator creator, bool includeOuter)
    {
        creator.IterateAllNodes(node =>
        {
            if (!node.HasRightLanes)
                node.ClearPaths(external: false, allowClearArray: true);
        });
        creator.AttachAllInnerOuterPaths(includeOuter);
    }

    public static void AttachAllInnerOuterPaths(this RoadSegmentCreator creator, bool includeOuter = true)
    {
        creator.IterateAllTrafficNodesPath(path => path.AutoAttachToTrafficNodes());
        if (includeOuter)
            creator.IterateAllNodes(creator.AttachOuterPaths);
    }

    /// <summary>Those that lead from a node to its neighbour and back.</summary>
    static void AttachOuterPaths(this RoadSegmentCreator creator, TrafficNode trafficNode)
    {
        creator.AttachInnerExternalPaths(trafficNode);
        if (trafficNode.TryToGetConnectedExternalNode() is { } neighbour && neighbour.Exists())
            creator.AttachInnerExternalPaths(neighbour);
    }

    /// <summary>Separates the piece from its neighbours, and joins it with those that its ends face now.</summary>
    public static void RecalculateConnection(this RoadSegmentCreator creator)
    {
        if (creator.Object.GetInParents<RoadParent>() is not { } roads)
            return;
        TrafficNode[] neighbours =
            [.. creator.createdTrafficNodes.Select(end => end.TryToGetConnectedExternalNode()).OfType<TrafficNode>()];
        foreach (TrafficNode end in (TrafficNode[])[.. creator.createdTrafficNodes, .. neighbours])
        {
            end.Separate();
            end.ResetNode();
        }
        roads.ConnectSegments();
    }

    // ---- the piece's own place ----

    /// <summary>Moves the place from which the piece is laid out, and about which it turns. Its parts stay where they are.</summary>
    public static void ChangeOffsetParent(this RoadSegmentCreator creator, Vector3 offset, Quaternion rotation) =>
        creator.ChangeOffsetParentRelative(creator.Transform.Position + offset, rotation);

    public static void ChangeOffsetParentRelative(this RoadSegmentCreator creator, Vector3 position, Quaternion rotation)
    {
        List<Transform> parts =
        [
            .. creator.createdTrafficNodes.Select(node => node.Transform),
            .. creator.CornerNodes.Children,
            .. creator.TrafficLights.Children,
            .. creator.PedestrianLights.Children,
            .. creator.GetTempPath(0)?.Nodes ?? [],
        ];
        var places = parts.ConvertAll(part => (part.Position, part.Rotation));
        creator.Transform.Place(position, rotation);
        foreach (var (part, place) in parts.Zip(places))
            part.Place(place.Position, place.Rotation);
        creator.GetTempPath(0)?.CreatePath();
    }

    /// <summary>A single piece goes on to the grid if the config says so.</summary>
    public static void ChangeCreatorPosition(this RoadSegmentCreator creator, Vector3 offset, bool single = false)
    {
        creator.Transform.Position += offset;
        if (single)
            creator.TryToSnapSegmentPosition();
    }
}
