namespace Streethaul.Sim.Roads;

/// <summary>The entry and exit paths of the first place in a parking line. All other places get copies.</summary>
public static class ParkingTemplates
{
    internal const int Enter = 0;
    internal const int Exit = 1;

    /// <summary>
    /// Creates a path from the road to the start of the line, or back, through the inner points. The caller may change its waypoints, for
    /// example to let cars drive backwards.
    /// </summary>
    public static Path? CreateTempParkingPaths(this RoadSegmentCreator creator, bool exitPath, params IReadOnlyList<Vector3> innerPoints)
    {
        var parking = creator.Parking;
        if (!parking.HasParkingConnectionData)
            return null;
        var path = creator.AddTempPath(
            PathDirectionType.Forward,
            parking.EnterNode,
            targetNode: null,
            exitPath ? Exit : Enter,
            addNulls: true);
        path.Object.Name = exitPath ? "TempExitPath" : "TempEnterPath";
        path.WayPointsCountPerCurve = 2;
        var place = creator.GetLineStartPointWorld() + creator.GetStartOffset();
        var road = GetRoadPoint(creator, exitPath, exitPath && innerPoints.Count > 0 ? innerPoints[^1] : place);
        path.Nodes[0].Position = exitPath ? place : road;
        path.Nodes[1].Position = exitPath ? road : place;
        for (var i = 0; i < innerPoints.Count; i++)
            path.InsertNode(i + 1).Position = innerPoints[i];
        path.RenameNodes();
        path.CreatePath(createNewWaypoints: true);
        InitConfig(creator.GetParkingSettings(), path, exitPath);
        return path;
    }

    internal static Vector3 GetStartOffset(this RoadSegmentCreator creator) =>
        creator.GetLineDirection() * creator.GetParkingSettings().ParkingPlaceStartOffset;

    static Vector3 GetRoadPoint(RoadSegmentCreator creator, bool exitPath, Vector3 near)
    {
        var parking = creator.Parking;
        if (parking.parkingConnectionSourceType == ParkingConnectionSourceType.Path)
            return exitPath ? PathHelper.GetAttachPoint(parking.parkingSourcePath!, near) : parking.parkingSourcePath!.StartPosition;
        var node = exitPath ? parking.ExitNode! : parking.sourceTrafficNode!;
        return node.GetLanePosition(GetConnectionLane(parking, node, exitPath), leftLane: exitPath);
    }

    /// <summary>The lane at the kerb, unless the settings name another one.</summary>
    internal static int GetConnectionLane(SegmentParking parking, TrafficNode node, bool exitPath) =>
        parking.connectionLaneType == ParkingConnectionLaneType.Custom
            ? parking.connectionLaneIndex
            : Math.Max(node.GetLaneCount(externalLanes: exitPath) - 1, 0);

    static void InitConfig(ParkingLineSettings settings, Path path, bool exitPath)
    {
        path.PathSpeedLimit = settings.InitialPathSpeedLimit;
        path.ResetSpeedLimit();
        path.Rail = settings.IsRail(exitPath);
        path.TrafficGroupMask = settings.TrafficGroupMask.GetClone();
    }

    /// <summary>Applies a changed preset to both paths.</summary>
    public static void ParkingConfigChanged(this RoadSegmentCreator creator)
    {
        for (var i = Enter; i <= Exit; i++)
            if (creator.GetTempPath(i) is { } path)
                InitConfig(creator.GetParkingSettings(), path, exitPath: i == Exit);
    }

    // ---- following the road ----

    /// <summary>Call this after the road or the start of the line has moved. Moves the ends of both paths there.</summary>
    public static void RecalcuteParkingPaths(this RoadSegmentCreator creator) =>
        creator.RecalcuteParkingPaths(trafficNode: null, Vector3.Zero, Quaternion.Identity);

    /// <summary>
    /// Call this after a node of the road has moved. If both paths are attached to that node, their inner points have moved as well, and
    /// are moved back.
    /// </summary>
    public static void RecalcuteParkingPaths(
        this RoadSegmentCreator creator,
        TrafficNode? trafficNode,
        Vector3 offset,
        Quaternion offsetRotation)
    {
        if (creator.roadSegmentType != RoadSegmentType.CustomSegment || !creator.Parking.HasParkingConnectionData)
            return;
        var place = creator.GetLineStartPointWorld() + creator.GetStartOffset();
        for (var i = Enter; i <= Exit; i++)
        {
            if (creator.GetTempPath(i) is not { } path)
                continue;
            if (trafficNode is not null && trafficNode == creator.Parking.EnterNode)
                MoveBack(path, trafficNode.Transform.Position, offset, offsetRotation);
            if (i == Enter)
                MoveEnds(path, GetRoadPoint(creator, exitPath: false, place), place);
            else
                MoveEnds(path, place, GetRoadPoint(creator, exitPath: true, path.EndPosition));
        }
    }

    static void MoveBack(Path path, Vector3 node, Vector3 offset, Quaternion offsetRotation)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, offsetRotation);
        var back = Rotations.Yaw(-Rotations.Degrees(MathF.Atan2(ahead.X, ahead.Z)));
        path.IterateNodes(
            point => point.Position = node + Vector3.Transform(point.Position - node, back) - offset,
            skipEdges: true);
    }

    /// <summary>Moves both paths with the line, except for their ends on the road.</summary>
    public static void RecalcuteParkingPaths(this RoadSegmentCreator creator, Vector3 offset)
    {
        for (var i = Enter; i <= Exit; i++)
        {
            if (creator.GetTempPath(i) is not { } path)
                continue;
            var onRoad = i == Enter ? 0 : path.Nodes.Count - 1;
            for (var node = 0; node < path.Nodes.Count; node++)
                if (node != onRoad)
                    path.Nodes[node].Position += offset;
            path.CreatePath();
        }
    }

    static void MoveEnds(Path path, Vector3 start, Vector3 end)
    {
        path.Nodes[0].Position = start;
        path.Nodes[^1].Position = end;
        path.CreatePath();
    }

    /// <summary>
    /// Call this after a control node was added to the entry or exit path, so that changes by hand stay at their own nodes.
    /// </summary>
    public static void ParkingAddPathNode(this RoadSegmentCreator creator, Path path, int index) =>
        GetOffsets(creator, path)?.AddNode(index);

    public static void ParkingRemovePathNode(this RoadSegmentCreator creator, Path path, int index) =>
        GetOffsets(creator, path)?.RemoveNode(index);

    static ParkingOffsets? GetOffsets(RoadSegmentCreator creator, Path path) =>
        path == creator.GetTempPath(Enter) ? creator.Parking.enterPathOffsets
        : path == creator.GetTempPath(Exit) ? creator.Parking.exitPathOffsets
        : null;

    // ---- saving both paths ----

    internal static TempParkingPathData? GetParkingPathData(this RoadSegmentCreator creator, Path? path) => path is null ? null : new(
        [.. path.WayPoints.Select(waypoint => new TempParkingPathNodeData(
            creator.Transform.ToLocal(waypoint.Transform.Position),
            waypoint.SpeedLimit,
            waypoint.BackwardDirection,
            waypoint.TrafficGroupMask.GetClone()))],
        path.TrafficGroupMask.GetClone());

    internal static void RestoreSavedPath(this RoadSegmentCreator creator, TempParkingPathData? savedPath, bool exitPath)
    {
        if (savedPath is null)
            return;
        Vector3[] points = [.. savedPath.Nodes.Select(node => creator.Transform.ToWorld(node.LocalPosition))];
        if (creator.CreateTempParkingPaths(exitPath, points[1..^1]) is not { } path)
            return;
        path.TrafficGroupMask = savedPath.TrafficGroupMask.GetClone();
        path.Nodes[0].Position = points[0];
        path.Nodes[^1].Position = points[^1];
        path.CreatePath();
        for (var i = 0; i < path.WayPoints.Count; i++)
        {
            path.WayPoints[i].SpeedLimit = savedPath.Nodes[i].SpeedLimit;
            path.WayPoints[i].BackwardDirection = savedPath.Nodes[i].BackwardDirection;
            path.WayPoints[i].TrafficGroupMask = savedPath.Nodes[i].TrafficGroupMask.GetClone();
        }
    }
}
