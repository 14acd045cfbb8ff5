/*
 * Builds a road between two ends, either along a middle line or, if none can be derived, as a
 * crossroad with two nodes. The overload that takes only nodes checks them and picks one of these
 * ways; the others are given the line. The work is done in the overload with insertPoints: it
 * thins the line, copies the settings to the creator, rebuilds the piece, shortens or lengthens
 * both ends and then recalculates paths and piece. Node settings are optional there, and adjust
 * the crosswalks and the rotation of the ends.
 */
namespace Streethaul.Sim.Roads.Runtime;

public static partial class RoadSceneUtils
{
    const float LeastStripDistance = 0.25f;

    /// <summary>Turns the creator's piece into a road between two nodes with given paths.</summary>
    public static void CreateStraightSegment(RoadSegmentCreator creator, List<NodeSettings> nodeList, StraightSegmentSettings? settings)
    {
        // The checks come before any change to the piece. The settings may be null only if both
        // nodes bring their own.
        Check(nodeList is not null, "node list is null");
        Check(nodeList!.Count == 2, "node list should have exactly 2 nodes");
        Check(settings is not null || nodeList[0].Settings is not null, "Node1 <b>NodeSettings</b> is null");
        Check(settings is not null || nodeList[1].Settings is not null, "Node2 <b>NodeSettings</b> is null");
        // Only the first node is asked here, so its direction and lane count hold for the whole
        // road.
        settings ??= new StraightSegmentSettings { IsOneWay = nodeList[0].Settings!.IsOneWay, LaneCount = nodeList[0].Settings!.LaneCount };
        // Paths with 5 waypoints each can be averaged point by point. With 5 and 8 there are no
        // matching pairs, so the given paths are used in a crossroad instead.
        if (RunSideBySide(nodeList))
            CreateStraightSegment(creator, GetMiddleLine(nodeList, settings), settings, nodeList, insertPoints: true);
        else
            CreateTwoNodeCrossroad(creator, nodeList, settings);

        void Check(bool isSound, string mistake)
        {
            if (!isSound)
                throw new ArgumentException($"CreateStraightSegment. Segment '{creator.Object.Name}' {mistake}");
        }
    }

    /// <summary>True if all paths have the same number of waypoints, so that a middle line can be calculated.</summary>
    static bool RunSideBySide(List<NodeSettings> nodeList) =>
        nodeList.SelectMany(node => node.Paths ?? []).Select(path => path.Waypoints.Count).Distinct().Count() <= 1;

    static void CreateTwoNodeCrossroad(RoadSegmentCreator creator, List<NodeSettings> nodeList, StraightSegmentSettings settings)
    {
        // This changes the caller's own settings objects: after the call their offsets have the
        // opposite sign.
        foreach (var node in nodeList)
            node.Settings?.Offset = -node.Settings.Offset;
        // Cars drive from the first node to the second, so the second becomes the end, where
        // ApplyNodeSettings removes the node's own paths.
        if (nodeList[0].Settings is { IsOneWay: true })
            nodeList[1].Settings?.IsEndOfOneWay = true;
        CreateIntersectionInternal(creator, nodeList, new SegmentSettings(settings) { PedestrianCornerSpawnChance = 1 });
    }

    /// <summary>
    /// Expects the paths in lane order. On a two-way road, the first paths of both nodes run in
    /// opposite directions, so one is reversed before averaging. On a one-way road, 3 lanes give
    /// lane 1, and 4 lanes give the average of lanes 1 and 2. A single lane is copied, so that
    /// thinning the line later leaves the path's waypoints alone.
    /// </summary>
    static List<Vector3> GetMiddleLine(List<NodeSettings> nodeList, StraightSegmentSettings settings)
    {
        var lanes = nodeList[0].Paths!;
        var middle = settings.LaneCount / 2;
        if (!settings.IsOneWay)
            return Average(lanes[0].Waypoints, Enumerable.Reverse(nodeList[1].Paths![0].Waypoints));
        return settings.LaneCount % 2 == 1 ? [.. lanes[middle].Waypoints] : Average(lanes[middle - 1].Waypoints, lanes[middle].Waypoints);
    }

    /// <summary>
    /// Zip stops at the shorter list, so both need the same number of points, which RunSideBySide
    /// has checked.
    /// </summary>
    static List<Vector3> Average(IEnumerable<Vector3> first, IEnumerable<Vector3> second) => [.. first.Zip(second, (a, b) => (a + b) / 2)];

    // ---- along a middle line ----

    public static RoadSegmentCreator CreateStraightSegment(
        RoadSegmentCreator creator,
        List<Vector3> middlePoints,
        StraightSegmentSettings? settings,
        List<NodeSettings>? nodeList)
    {
        // Puts the piece halfway between its ends. With fewer than two points it stays where it
        // is, and the next call throws.
        if (middlePoints.Count > 1)
            creator.Transform.Position = (middlePoints[0] + middlePoints[^1]) / 2;
        CreateStraightSegment(creator, middlePoints, settings, nodeList, insertPoints: true);
        return creator;
    }

    /// <summary>If `insertPoints` is false, the road leads straight from end to end.</summary>
    public static void CreateStraightSegment(RoadSegmentCreator creator, List<Vector3> middlePoints, StraightSegmentSettings? settings,
        List<NodeSettings>? nodeList, bool insertPoints)
    {
        if (middlePoints.Count < 2)
            throw new ArgumentException("The number of points in the array should be greater than or equal to 2.");
        if (nodeList is not null && nodeList.Count != 2)
            throw new ArgumentException("Node list should contain only 2 elements");
        settings ??= StraightSegmentSettings.GetDefault();
        // Thins the given list itself, so the length and the cuts below are measured on the
        // thinned line.
        if (settings.AutoStripWaypoints)
            RoadUtils.StripPoints(middlePoints, settings.StripAngle, settings.StripDistance, iterations: 1, LeastStripDistance);

        // The creator must have its settings before it builds the piece, and createdTrafficNodes
        // is read only after that.
        ApplySettings(creator, settings, nodeList);
        creator.Clear();
        creator.Create(RoadSegmentType.CustomStraightRoad);

        var length = GetDistance(middlePoints);
        var (startCut, endCut) = GetCuts(length, settings);
        var start = FindEnd(middlePoints, startCut, atEnd: false, nodeList?[0]);
        var end = FindEnd(middlePoints, endCut, atEnd: true, nodeList?[1]);
        // The first and last points are always replaced by the calculated ends, hence the 2. With
        // 6 points and one inner point cut at the start, 6 - 2 - 1 - 0 = 3 remain, namely points 2
        // to 4.
        var innerCount = middlePoints.Count - 2 - start.CutCount - end.CutCount;
        var inner = insertPoints && innerCount > 0 ? middlePoints.GetRange(start.CutCount + 1, innerCount) : [];
        creator.SetLine([start.Position, .. inner, end.Position]);
        // The rotations must be set before the paths are recalculated, so that these fit the final
        // nodes.
        creator.createdTrafficNodes[0].Transform.Rotation = start.Rotation;
        creator.createdTrafficNodes[1].Transform.Rotation = end.Rotation;
        creator.RecalculateCustomPath(recreatePath: true);
        creator.Recalculate();

        // Replaces the crosswalk settings of the whole piece by those of the nodes, but only if
        // both nodes have some.
        if (nodeList is [{ Settings: { } first }, { Settings: { } second }])
        {
            ApplyCrosswalkSettings(creator, creator.createdTrafficNodes[0], first);
            ApplyCrosswalkSettings(creator, creator.createdTrafficNodes[1], second);
        }
    }

    static void ApplySettings(RoadSegmentCreator creator, StraightSegmentSettings settings, List<NodeSettings>? nodeList)
    {
        creator.laneCount = settings.LaneCount;
        if (settings.CustomLaneCount != default)
        {
            creator.laneCountType = LaneCountType.Custom;
            creator.laneCount = settings.CustomLaneCount.Own;
            creator.backwardLaneCount = settings.CustomLaneCount.External;
        }
        creator.customLaneWidth = settings.LaneWidth;
        creator.dividerWidth = settings.DividerWidth;
        creator.oneWay = settings.IsOneWay;
        creator.shouldRevertDirection = settings.IsEndOfOneWay;
        creator.generateSpawnNodes = settings.GenerateInnerTrafficSpawnNodes;

        var crosswalks = creator.Crosswalks;
        creator.SetAllCrosswalkEnabled(settings.HasCrosswalk);
        crosswalks.addPedestrianNodes = settings.AddPedestrianNodes;
        crosswalks.addAlongLine = settings.AddPedestrianAlongLine;
        crosswalks.customCrossWalkOffset = settings.CrosswalkOffset;
        crosswalks.crossWalkNodeShape = settings.CrosswalkShapeType;
        crosswalks.crosswalkNodeWidth = settings.CrosswalkWidth;
        crosswalks.crosswalkNodeHeight = settings.CrosswalkHeight;
        // Zero or less means not given, and the creator keeps its own value. The same holds for
        // the route width.
        if (settings.PedestrianNodeSpacing > 0)
            crosswalks.nodeSpacing = settings.PedestrianNodeSpacing;
        if (settings.PedestrianRouteWidth > 0)
            crosswalks.pedestrianRouteWidth = settings.PedestrianRouteWidth;

        // Without a limit of its own, the road takes the highest one of the given paths: 40 and 60
        // give 60. If there is none either, the creator's limit stays.
        var speedLimit = settings.SpeedLimit;
        if (speedLimit == 0)
            speedLimit = nodeList?.SelectMany(node => node.Paths ?? []).Select(path => path.SpeedLimit).DefaultIfEmpty().Max() ?? 0;
        if (speedLimit != 0)
            creator.Paths.straightRoadPathSpeedLimit = speedLimit;
    }

    /// <summary>A short road is cut by half as much, and a very short one not at all.</summary>
    static (float Start, float End) GetCuts(float length, StraightSegmentSettings settings)
    {
        // The line must be longer than 1.5 times both cuts together. Cuts of 10 and 10 are kept
        // above a length of 30, become 5 and 5 above 15, and 0 below that. Negative offsets
        // lengthen the road and need no room, so they survive the last case, though halved.
        var start = settings.StartOffset;
        var end = settings.EndOffset;
        if (HasRoom())
            return (start, end);
        start /= 2;
        end /= 2;
        return HasRoom() ? (start, end) : (Math.Min(start, 0), Math.Min(end, 0));

        bool HasRoom() => length > 1.5f * (start + end);
    }

    /// <summary>
    /// CutCount is the number of inner points that the cut removes beside this end, not counting
    /// the end point itself.
    /// </summary>
    readonly record struct PieceEnd(Vector3 Position, Quaternion Rotation, int CutCount);

    /// <summary>A negative distance lengthens the line. The node's settings can rotate an end that isn't cut.</summary>
    static PieceEnd FindEnd(List<Vector3> points, float distance, bool atEnd, NodeSettings? node)
    {
        if (distance > 0)
        {
            CutLine(points, atEnd, distance, out var corner, out var rotation, out var cutCount);
            return new PieceEnd(corner, rotation, cutCount);
        }
        var last = atEnd ? points[^1] : points[0];
        // Points away from the road. As the distance is zero or negative here, subtracting it
        // moves the end outwards: -3 adds 3.
        var outwards = (last - (atEnd ? points[^2] : points[1])).Normalized();
        // A rotation that is unset or practically the identity counts as not given, and the end
        // then faces along the line. Abs is needed because a quaternion and its negative are the
        // same rotation.
        var isTurned = node is not null
            && node.Rotation != default
            && MathF.Abs(Quaternion.Dot(node.Rotation, Quaternion.Identity)) <= 0.999999f;
        return new PieceEnd(last - outwards * distance, isTurned ? node!.Rotation : MathUtilMethods.LookRotationSafe(outwards), 0);
    }
}
