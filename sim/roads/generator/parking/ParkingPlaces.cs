/*
 * Builds one place at a time while CreateParkingLine counts up from 0. The traffic node comes
 * first because both paths are attached to it; the paths are then copied from the temporary entry
 * and exit paths, and pedestrian nodes follow if the preset asks for them. The temporary paths,
 * the current preset and the offsets made by hand are read from the piece for each place, so they
 * must stay unchanged until the last one is built. Finished nodes are collected in the line's
 * LineData and PedestrianNodes lists.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Creates a parking place: its node, its entry and exit paths, and the nodes at which pedestrians get into the car.</summary>
static class ParkingPlaces
{
    public static void CreateParkingPlace(this RoadSegmentCreator creator, ParkingLineData line, int index)
    {
        // Zero for index 0, so the first place lies at the temporary paths' own end. The node and
        // its paths share this offset, which keeps them together. With cars parked across the
        // line, places 2.5 m wide and a spacing of 0.5 m, index 2 gives 2 * (2.5 + 0.5) = 6 m.
        var lineOffset = creator.GetLineOffset(index);
        var node = CreateSimpleNode(
            creator,
            line.ParkingLineSettings,
            creator.GetLineStartPointWorld() + creator.GetStartOffset() + lineOffset);
        node.Object.Name = $"ParkingNode{index + 1}";
        // ClearParkingLine finds the nodes to remove through this list.
        line.LineData.Add(node);
        CreateParkingPaths(creator, index, node, lineOffset);
        if (line.ParkingLineSettings.AddParkingPedestrianNodes)
            AddPedestrianNodes(creator, line, node);
    }

    /// <summary>The node is one-way, so that its only lane lies in the middle of the place.</summary>
    static TrafficNode CreateSimpleNode(RoadSegmentCreator creator, ParkingLineSettings settings, Vector3 position)
    {
        var template = creator.roadSegmentCreatorConfig.TrafficNodeTemplate ?? TrafficNodeTemplate.Default;
        var node = creator.Object.Scene.Create(template, creator.TrafficNodeParent.Object).Get<TrafficNode>()!;
        node.Transform.Place(position, creator.GetNodeRotation());
        node.TrafficLightCrossroad = creator.trafficLightCrossroad;
        node.TrafficNodeType = settings.PlaceTrafficNodeType;
        node.Weight = settings.ParkingTrafficNodeWeight;
        node.CustomAchieveDistance = settings.NodeCustomAchieveDistance;
        node.IsOneWay = true;
        node.LaneCount = 1;
        node.LaneWidth = settings.PlaceSize.X;
        node.LockPathAutoCreation = true;
        node.RemoveCrosswalk();
        node.Resize();
        return node;
    }

    static void CreateParkingPaths(RoadSegmentCreator creator, int index, TrafficNode node, Vector3 lineOffset)
    {
        // Either template may be missing; the place is then created without that path.
        if (creator.GetTempPath(ParkingTemplates.Enter) is { } enterTemplate)
            CreateEnterPath(creator, enterTemplate, index, node, lineOffset);
        if (creator.GetTempPath(ParkingTemplates.Exit) is { } exitTemplate)
            CreateExitPath(creator, exitTemplate, index, node, lineOffset);
    }

    static void CreateEnterPath(RoadSegmentCreator creator, Path template, int index, TrafficNode node, Vector3 lineOffset)
    {
        var parking = creator.Parking;
        var source = parking.EnterNode;
        // A connection to a path uses the lane in which that path starts; a connection to nodes
        // leaves the choice to GetConnectionLane.
        var lane = parking.parkingConnectionSourceType == ParkingConnectionSourceType.Path
            ? parking.parkingSourcePath!.SourceLaneIndex
            : ParkingTemplates.GetConnectionLane(parking, source, exitPath: false);
        var path = creator.CreatePath(PathDirectionType.Forward, source, node);
        path.Object.Name = GetPathName(creator, "EnterPath", source, node);
        // The place has a single lane, so its index is 0.
        path.ConnectedLaneIndex = 0;
        source.AddPath(path, lane);
        // At least the first control node stays, even if NodeCloneCount is 0, because it lies on
        // the road, where the entry paths of all places begin.
        CloneTempPath(
            template,
            path,
            lineOffset,
            skipCount: Math.Max(creator.GetParkingSettings().NodeCloneCount, 1),
            skipLastCount: 0,
            index,
            parking.enterPathOffsets,
            creator.Transform.Rotation);
    }

    static void CreateExitPath(RoadSegmentCreator creator, Path template, int index, TrafficNode node, Vector3 lineOffset)
    {
        var parking = creator.Parking;
        var endsOnPath = parking.parkingConnectionSourceType == ParkingConnectionSourceType.Path;
        // An exit path that ends on another path has no target node; it is connected to a point of
        // that path below.
        var target = endsOnPath ? null : parking.ExitNode;
        var path = creator.CreatePath(PathDirectionType.Forward, node, target);
        path.Object.Name = "ExitPath";
        if (endsOnPath)
        {
            path.PathConnectionType = PathConnectionType.PathPoint;
            path.ConnectedPath = parking.parkingSourcePath;
            path.ConnectedLaneIndex = parking.parkingSourcePath!.SourceLaneIndex;
        }
        else
            path.ConnectedLaneIndex = ParkingTemplates.GetConnectionLane(parking, target!, exitPath: true);
        node.AddPath(path, 0);
        var skipped = creator.GetParkingSettings().NodeSkipLastCount;
        // An end at a node must stay at its lane, so at least one control node is skipped. An end
        // on a path may move along with the place, so there 0 is allowed.
        CloneTempPath(
            template,
            path,
            lineOffset,
            skipCount: 0,
            skipLastCount: endsOnPath ? skipped : Math.Max(skipped, 1),
            index,
            parking.exitPathOffsets,
            creator.Transform.Rotation);
    }

    /// <summary>The name contains the numbers of both nodes in the piece's list, from 1; 0 for a node that isn't in the list.</summary>
    static string GetPathName(RoadSegmentCreator creator, string name, TrafficNode source, TrafficNode target) =>
        $"{name}_{creator.GetNodeIndex(source) + 1}_{creator.GetNodeIndex(target) + 1}";

    /// <summary>Copies a path for another place of the line. The skipped control nodes don't move, so that all places share them.</summary>
    static void CloneTempPath(
        Path source,
        Path target,
        Vector3 offset,
        int skipCount,
        int skipLastCount,
        int place,
        ParkingOffsets handOffsets,
        Quaternion pieceRotation)
    {
        target.CopySettings(source);
        var count = source.Nodes.Count;
        while (target.Nodes.Count < count)
            target.AddNode();
        for (var i = 0; i < count; i++)
        {
            // With 4 nodes, skipCount 1 and skipLastCount 0, node 0 stays and nodes 1 to 3 move.
            // With 0 and 1, only node 3 stays, since 4 - 1 - 3 = 0 is less than 1.
            var stays = i < skipCount || count - 1 - i < skipLastCount;
            // Offsets by hand are stored relative to the piece, so they are turned with it before
            // they are added to world positions. They also apply to nodes that stay, and are zero
            // where nothing was changed.
            var byHand = Vector3.Transform(handOffsets[place, i], pieceRotation);
            var position = source.Nodes[i].Position + (stays ? Vector3.Zero : offset) + byHand;
            target.Nodes[i].Place(position, source.Nodes[i].Rotation);
        }
        // Waypoints must exist before the template's are copied onto them, index by index. The
        // template therefore needs at least as many waypoints as the new path gets.
        target.CreatePath(createNewWaypoints: true);
        for (var i = 0; i < target.WayPoints.Count; i++)
            target.WayPoints[i].Copy(source.WayPoints[i]);
    }

    static void AddPedestrianNodes(RoadSegmentCreator creator, ParkingLineData line, TrafficNode place)
    {
        var settings = line.ParkingLineSettings;
        var node = CreateNode(creator.GetParkingPedestrianNodePosition(place.Transform.Position));
        node.PedestrianNodeType = settings.ParkingPedestrianNodeType;
        node.PriorityWeight = settings.ParkingPedestrianNodeWeight;
        node.ConnectedTrafficNode = place;
        var entry = node;
        // With an offset for entering, pedestrians reach the node at the car through a second
        // node, and that one becomes the link to the neighbours.
        if (settings.ParkingEnterNodeOffset != Vector3.Zero)
        {
            entry = CreateNode(creator.GetEnterParkingPedestrianNodePosition(place.Transform.Position));
            entry.AddConnection(node);
        }
        // The current place isn't in the list yet, so the last element belongs to the place before
        // it. This links the places as a chain.
        if (settings.AutoConnectNodes && line.PedestrianNodes.Count > 0)
            entry.AddConnection(line.PedestrianNodes[^1]);
        line.PedestrianNodes.Add(entry);

        PedestrianNode CreateNode(Vector3 position) =>
            PedestrianNodeUtils.InstantiateTemplate(creator.Object.Scene, creator.GetPedestrianNodeTemplate(), position, place.Transform);
    }
}
