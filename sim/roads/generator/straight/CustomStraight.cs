namespace Streethaul.Sim.Roads;

/// <summary>Creates roads of any shape between two nodes. Their lanes are copies of the middle line, moved sideways.</summary>
public static class CustomStraight
{
    /// <summary>
    /// Lanes keep their distance from each other in bends up to this one, and come closer in sharper ones. Cosine of half the bend's angle.
    /// </summary>
    const float SharpestBend = 0.6f;

    /// <summary>Creates the middle line from the first node to the second.</summary>
    internal static void GenerateCustomTempPath(this RoadSegmentCreator creator)
    {
        var path = creator.AddTempPath(PathDirectionType.Forward, creator.createdTrafficNodes[0], creator.createdTrafficNodes[1]);
        path.Transform.SetParent(creator.TrafficNodeParent);
        path.Transform.LocalPosition = Vector3.Zero;
        path.Transform.LocalRotation = Quaternion.Identity;
        path.Nodes[0].Position = creator.createdTrafficNodes[0].Transform.Position;
        path.Nodes[^1].Position = creator.createdTrafficNodes[1].Transform.Position;
        path.CreatePath(createNewWaypoints: true);
    }

    /// <summary>Leads the road along the points. Its nodes move to the ends.</summary>
    public static void SetLine(this RoadSegmentCreator creator, IReadOnlyList<Vector3> points)
    {
        if (!creator.IsCustomStraight)
            throw new InvalidOperationException("SetLine can be used for CustomStraightRoad only");
        var path = creator.GetTempPath(0)!;
        while (path.Nodes.Count < points.Count)
            path.AddNode();
        while (path.Nodes.Count > Math.Max(points.Count, 2))
            path.RemoveNodeAt(path.Nodes.Count - 1, autoRecreatePath: false);
        for (var i = 0; i < points.Count; i++)
            path.Nodes[i].Position = points[i];
        creator.createdTrafficNodes[0].Transform.Place(points[0], Rotations.Look((points[0] - points[1]).Flat()));
        creator.createdTrafficNodes[1].Transform.Place(points[^1], Rotations.Look((points[^1] - points[^2]).Flat()));
        creator.RecalculateCustomPath(recreatePath: true);
    }

    /// <summary>Moves the ends of the middle line to the nodes, and the lanes to the line.</summary>
    public static void RecalculateCustomPath(this RoadSegmentCreator creator, bool recreatePath)
    {
        if (creator.GetTempPath(0) is not { } path)
        {
            Log.Info("Temp Custom Path not found.");
            return;
        }
        var start = creator.createdTrafficNodes[0].Transform;
        var end = creator.createdTrafficNodes[1].Transform;
        path.Nodes[0].Place(start.Position, Rotations.Look(-start.Forward));
        path.Nodes[^1].Place(end.Position, Rotations.Look(end.Forward));
        path.CreatePath(recreatePath);
        if (!recreatePath && HasAllLanes(creator))
        {
            creator.SetOffsetLanes(-1);
            CreateWalkways(creator);
        }
        else
            creator.CreateOffsetPaths();
    }

    internal static void RecalculateCustomStraight(this RoadSegmentCreator creator)
    {
        creator.GetTempPath(0)!.CreatePath();
        creator.IterateAllNodes(node => creator.SetTrafficNodeSettings(node.TempCreatorLocalIndex, node, changePositionAndRotation: false));
        var hasOwnCounts = !creator.oneWay && creator.laneCountType == LaneCountType.Custom;
        SetLaneCounts(creator.createdTrafficNodes[0], creator.laneCount, creator.backwardLaneCount, hasOwnCounts);
        SetLaneCounts(
            creator.createdTrafficNodes[1],
            hasOwnCounts ? creator.backwardLaneCount : creator.laneCount,
            creator.laneCount,
            hasOwnCounts);
        creator.CreateOffsetPaths();
    }

    static void SetLaneCounts(TrafficNode node, int laneCount, int externalLaneCount, bool hasOwnCounts)
    {
        node.LaneCountType = hasOwnCounts ? LaneCountType.Custom : LaneCountType.Same;
        node.LaneCount = laneCount;
        node.ExternalLaneCount = externalLaneCount;
        node.Resize();
    }

    /// <summary>Replaces the lanes and the walkways along the middle line.</summary>
    public static void CreateOffsetPaths(this RoadSegmentCreator creator)
    {
        creator.ClearAutoPaths();
        creator.IterateAllNodes(node =>
        {
            if (node.HasRightLanes)
                CreateLanes(creator, node);
        });
        if (creator.generateSpawnNodes)
            creator.GeneratePathInnerSpawnNodes();
        CreateWalkways(creator);
    }

    static void CreateWalkways(RoadSegmentCreator creator)
    {
        creator.ClearCornerNodes();
        creator.CreateOffsetPedestrianNodes();
    }

    /// <summary>
    /// Call this when a point of the middle line was moved. The lanes' points near it follow; with index -1, all points do. The waypoints
    /// keep their settings.
    /// </summary>
    public static void SetOffsetLanes(this RoadSegmentCreator creator, int localIndex) => creator.IterateAllNodes(node =>
    {
        for (var lane = 0; lane < node.Lanes.Count; lane++)
        {
            var line = GetLaneLine(creator, node, lane);
            var moved = node == creator.createdTrafficNodes[0] ? localIndex : line.Count - 1 - localIndex;
            foreach (var path in node.Lanes[lane].paths)
            {
                for (var i = 0; i < line.Count; i++)
                    if (localIndex == -1 || Math.Abs(i - moved) < 2)
                        path.Nodes[i].Position = line[i];
                path.CreatePath();
            }
        }
    });

    /// <summary>True if no lane is missing, and each has a point for every point of the middle line.</summary>
    static bool HasAllLanes(RoadSegmentCreator creator) => creator.createdTrafficNodes.TrueForAll(node =>
        node.Lanes.Count == (node.HasRightLanes ? node.LaneCount : 0)
        && node.Lanes.TrueForAll(lane => lane.paths is [var path] && path.Nodes.Count == creator.GetTempPath(0)!.WayPoints.Count));

    static void CreateLanes(RoadSegmentCreator creator, TrafficNode node)
    {
        var end = creator.createdTrafficNodes[node == creator.createdTrafficNodes[0] ? 1 : 0];
        List<LaneArray> lanes = [];
        for (var lane = 0; lane < node.LaneCount; lane++)
        {
            var path = creator.CreateEmptyPath(node, $"Path_{lane}");
            path.ConnectedTrafficNode = end;
            path.ConnectedLaneIndex = lane;
            path.PathCurveType = PathCurveType.StraightLine;
            path.PathSpeedLimit = creator.Paths.straightRoadPathSpeedLimit;
            path.WayPointsCountPerCurve = creator.Paths.wayPointStraightRoadCount;
            foreach (var point in GetLaneLine(creator, node, lane))
                path.AddNode(point);
            path.CreatePath(createNewWaypoints: true);
            lanes.Add(new LaneArray { paths = [path] });
        }
        node.Lanes = lanes;
    }

    /// <summary>The points of a lane in driving order.</summary>
    static List<Vector3> GetLaneLine(RoadSegmentCreator creator, TrafficNode node, int lane)
    {
        var isReverse = node != creator.createdTrafficNodes[0];
        var toTheRight = node.GetLayout().OwnOffset(lane) * (isReverse ? 1 : -1);
        var line = creator.GetLineBesideMiddle(toTheRight);
        if (isReverse)
            line.Reverse();
        return line;
    }

    /// <summary>
    /// A line parallel to the middle line, at this distance to its right as seen from the first node. It ends beside the nodes, so that the
    /// lanes meet those of the neighbours.
    /// </summary>
    internal static List<Vector3> GetLineBesideMiddle(this RoadSegmentCreator creator, float toTheRight)
    {
        var middle = creator.GetTempPath(0)!.WaypointPositionArray;
        List<Vector3> line = [];
        for (var i = 0; i < middle.Length; i++)
        {
            var before = i == 0 ? -creator.createdTrafficNodes[0].Transform.Forward : (middle[i] - middle[i - 1]).Normalized();
            var after = i == middle.Length - 1
                ? creator.createdTrafficNodes[1].Transform.Forward
                : (middle[i + 1] - middle[i]).Normalized();
            if (i == 0)
                after = before;
            if (i == middle.Length - 1)
                before = after;
            var along = (before + after).Normalized();
            var bend = Math.Max(Vector3.Dot(along, after), SharpestBend);
            line.Add(middle[i] + along.RightOnGround() * (toTheRight / bend));
        }
        return line;
    }
}
