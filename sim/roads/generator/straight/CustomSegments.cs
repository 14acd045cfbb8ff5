namespace Streethaul.Sim.Roads;

/// <summary>Updates a custom piece after its nodes were moved by hand.</summary>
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

    /// <summary>Moves the ends of a node's paths to its lanes. At the end of a one-way road, no path leads into the piece.</summary>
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
    /// Moves a node, and the ends of all paths there, also those to parking places. Inner control points stay where they are.
    /// </summary>
    public static void MoveNode(this RoadSegmentCreator creator, TrafficNode trafficNode, Vector3 position, Quaternion rotation)
    {
        List<(Transform Point, Vector3 Place)> inner = [];
        trafficNode.IterateAllPaths(
            path => path.IterateNodes(point => inner.Add((point, point.Position)), skipEdges: true),
            includeExternal: true);
        var offset = position - trafficNode.Transform.Position;
        var turn = rotation * Quaternion.Inverse(trafficNode.Transform.Rotation);
        trafficNode.Transform.Place(position, rotation);
        foreach (var (point, place) in inner)
            point.Position = place;
        creator.UpdatePaths(includeOuter: true);
        creator.RecalcuteParkingPaths(trafficNode, offset, turn);
        creator.ReattachExitParkingPaths();
    }

    /// <summary>
    /// Moves the ends of all the piece's paths to their nodes. Outer paths are those between the piece and its neighbours.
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

    /// <summary>Updates the paths between a node and the neighbouring piece.</summary>
    static void AttachOuterPaths(this RoadSegmentCreator creator, TrafficNode trafficNode)
    {
        creator.AttachInnerExternalPaths(trafficNode);
        if (trafficNode.TryToGetConnectedExternalNode() is { } neighbour && neighbour.Exists())
            creator.AttachInnerExternalPaths(neighbour);
    }

    /// <summary>Separates the piece from its neighbours, and joins it with those that are at its ends now.</summary>
    public static void RecalculateConnection(this RoadSegmentCreator creator)
    {
        if (creator.Object.GetInParents<RoadParent>() is not { } roads)
            return;
        TrafficNode[] neighbours =
            [.. creator.createdTrafficNodes.Select(end => end.TryToGetConnectedExternalNode()).OfType<TrafficNode>()];
        foreach (var end in (TrafficNode[])[.. creator.createdTrafficNodes, .. neighbours])
        {
            end.Separate();
            end.ResetNode();
        }
        roads.ConnectSegments();
    }

    // ---- the creator's position ----

    /// <summary>Moves the creator, from which the piece is laid out and about which it is rotated. Its parts stay where they are.</summary>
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

    /// <summary>A single piece also snaps to the grid if the config says so.</summary>
    public static void ChangeCreatorPosition(this RoadSegmentCreator creator, Vector3 offset, bool single = false)
    {
        creator.Transform.Position += offset;
        if (single)
            creator.TryToSnapSegmentPosition();
    }
}
