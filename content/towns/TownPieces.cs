using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>Settings and helpers that all road pieces of a town share.</summary>
static class TownPieces
{
    public const float LaneWidth = 3.5f;

    /// <summary>Offset of a crosswalk from the end of a piece, in metres. The crosswalk lies behind the stop line.</summary>
    public static readonly Vector3 CrosswalkOffset = new(1.25f, 0, -1.2f);

    /// <summary>
    /// Offset of a pedestrian light from the end of a piece, in metres. The front of a bus that leaves a turn swings out 1.8 m over the
    /// road's edge, and must not touch the post. Beside it, nearer to the road, may stand a light for cars, which must not hide it.
    /// </summary>
    static readonly Vector3 PedestrianLightOffset = new(2.1f, 0, -0.6f);

    /// <summary>Offset at which walkways end at a dead end. Right beside the node, cars swing out already to turn round.</summary>
    public static readonly Vector3 BeforeLoop = CrosswalkOffset with { Z = 2.5f };

    /// <summary>
    /// People walk within this many metres on either side of a walkway's middle. That keeps them between the lamps at the kerb and the
    /// trees.
    /// </summary>
    public const float WalkwayWidth = 0.5f;

    /// <summary>Usual distance in metres between two ends that are joined. They may also lie closer together.</summary>
    public const float Joint = 5;

    /// <summary>Number of waypoints of a loop. Buses cut the corners of a loop with fewer.</summary>
    const int PointsOfLoop = 20;

    /// <summary>
    /// Metres from the kerb of one road at a junction to the node of the other. The corner and the crosswalk lie between them.
    /// </summary>
    const float Corner = 8.5f;

    public static readonly Template Template = CreateTemplate(CreateConfig(), TownLights.Cycles);

    /// <summary>Creates settings with the usual values of towns, for a scene that changes some of them.</summary>
    public static RoadSegmentCreatorConfig CreateConfig() => new()
    {
        TrafficNodeTemplate = TrafficNodeTemplate.Default,
        PedestrianNodeTemplate = PedestrianNodeUtils.NodeTemplate,
        PathTemplate = PathHelper.GetPathTemplate(),
        PedestrianLightTemplate = TownLights.PedestrianLight,
        LaneWidth = LaneWidth,
        SubLaneWidth = LaneWidth,
        StraightRoadPathSpeedLimit = 50,
        TurnRoadPathSpeedLimit = 25,
        PedestrianCornerConnectionType = PedestrianCornerConnectionType.CurvedCorner,
        ConnectCrosswalks = true,
        CrossWalkOffset = CrosswalkOffset,
        PedestrianRouteWidth = WalkwayWidth,
        CrosswalkNodeWidth = WalkwayWidth,
    };

    public static Template CreateTemplate(RoadSegmentCreatorConfig config, SharedLightStateContainer cycles)
    {
        foreach (var heads in Enum.GetValues<LightTemplateType>())
            config.LightTemplates[heads] = TownLights.TrafficLight;
        return RoadSegmentTemplate.Create(config, cycles);
    }

    /// <summary>
    /// Returns all paths that belong to a lane. Roads that were generated from lines also have other paths, on which no car drives.
    /// </summary>
    public static IEnumerable<Path> PathsOf(RoadParent roads) =>
        roads.Object.GetInChildren<TrafficNode>().SelectMany(node => node.Lanes.Concat(node.ExternalLanes)).SelectMany(lane => lane.paths);

    /// <summary>Whether a node is a parking place, or a stop, to which cars leave their road.</summary>
    public static bool StandsBesideRoad(TrafficNode? node) =>
        node?.TrafficNodeType is TrafficNodeType.Parking or TrafficNodeType.TrafficPublicStop;

    /// <summary>Sets the fields that a new creator doesn't take from its config.</summary>
    public static void SetUp(RoadSegmentCreator creator)
    {
        creator.Crosswalks.addAlongLine = true;

        // Crosswalks only at junctions: with one at every joint of a road, cars would stop for people all the time.
        creator.SetAllCrosswalkEnabled(creator.IsCrossRoad || creator.roadSegmentType == RoadSegmentType.Roundabout);
        creator.Lights.addTrafficLights = creator.Lights.addPedestrianLights = creator.IsCrossRoad;
        creator.generateSpawnNodes = true;
        creator.Lights.commonLightObjectData.PedestrianLightOffset = PedestrianLightOffset;
    }

    public static void SetUp(Roundabout roundabout)
    {
        roundabout.InnerLaneWidth = 4.5f;
        roundabout.OuterRadius = 24;
        roundabout.EntranceSpeedLimit = 18; // faster cars would slide in the bend before the ring
        roundabout.InnerSpeedLimit = 22; // calm drivers stay far below every limit, so with a lower one, they would crawl round the ring
        roundabout.PedestrianRadiusOffset = 4;
    }

    /// <summary>Moves the arms of a crossroad outwards by half the width of the roads that cross them.</summary>
    public static void MakeRoom(RoadSegmentCreator creator)
    {
        if (!creator.IsCrossRoad)
            return;
        var hasSideRoads = creator.roadSegmentType != RoadSegmentType.DefaultCrossRoad;
        creator.crossroadWidth = Corner + LaneWidth * (hasSideRoads ? creator.subLaneCount : creator.laneCount);
        creator.subTrafficNodeDistanceFromCenter = Corner + LaneWidth * creator.laneCount;
    }

    /// <summary>
    /// Sets the rules for cars where two lanes merge: they drive slowly enough to let each other in, and no longer change lanes.
    /// </summary>
    public static void LetLanesMerge(RoadSegmentCreator creator)
    {
        const float speed = 30; // km/h
        var merging = creator.createdTrafficNodes.SelectMany(node => node.Lanes).SelectMany(lane => lane.paths)
            .GroupBy(path => (path.ConnectedTrafficNode, path.ConnectedLaneIndex)).Where(paths => paths.Count() > 1);
        foreach (var path in merging.SelectMany(paths => paths))
        {
            path.PathRoadType = PathRoadType.TurnRoad;
            path.PathSpeedLimit = speed;
            path.ResetSpeedLimit();
        }
    }

    /// <summary>
    /// Returns the node at which the walkway on the right of a road ends. The end is 0 for the road's start and 1 for its end.
    /// </summary>
    public static PedestrianNode EndOnRight(RoadSegmentCreator creator, int end) =>
        EndOnRight(creator.createdTrafficNodes[end], creator.Transform.Forward);

    /// <summary>Returns the node at which the walkway on the right of a road ends.</summary>
    /// <param name="along">The direction of the road. It decides which side is the right one.</param>
    public static PedestrianNode EndOnRight(TrafficNode node, Vector3 along)
    {
        var right = along.RightOnGround();
        var across = node.GetCrosswalkNode(0)!.Transform.Position - node.GetCrosswalkNode(1)!.Transform.Position;
        return node.GetCrosswalkNode(Vector3.Dot(across, right) > 0 ? 0 : 1)!;
    }

    /// <summary>
    /// Leads all lanes of an end back to it, each in a loop round the next inner one. The loop of a single lane is some 10 m long, and a
    /// wide one twice as long.
    /// </summary>
    public static void TurnBack(RoadSegmentCreator creator, int laneCount, bool isWide = false)
    {
        creator.Paths.wayPointTurnCurveCount = PointsOfLoop;
        creator.EnsureTrafficNodes(1);
        creator.laneCount = laneCount;
        creator.Recalculate();
        creator.ClearAutoPaths();
        var end = creator.createdTrafficNodes[0];
        for (var lane = 0; lane < laneCount; lane++)
        {
            creator.Paths.stretchFactor = (laneCount == 1 ? 5 : LoopBesideOthers(lane)) * (isWide ? 2 : 1);
            creator.Paths.stretchAngle = laneCount == 1 ? 45 : 30;
            creator.ConnectLane(end, end, lane, inverse: false);
        }
    }

    /// <summary>
    /// Returns the stretch factor with which a loop reaches a little farther than the next inner one. With a sharper angle instead, cars
    /// that set out side by side would touch.
    /// </summary>
    static float LoopBesideOthers(int lane)
    {
        var width = LaneWidth * (2 * lane + 1);
        return 0.73f + 18 / width;
    }

    /// <summary>Returns a smooth line through the points, with the given directions at its ends.</summary>
    public static List<Vector3> Bend(IReadOnlyList<Vector3> points, Vector3 startDirection, Vector3 endDirection)
    {
        const float spacing = 4;
        var line = new List<Vector3> { points[0] };
        for (var i = 1; i < points.Count; i++)
        {
            var length = Vector3.Distance(points[i - 1], points[i]);
            var a = points[i - 1] + DirectionAt(i - 1) * (length / 3);
            var b = points[i] - DirectionAt(i) * (length / 3);
            var count = (int)MathF.Ceiling(length / spacing);
            for (var step = 1; step <= count; step++)
                line.Add(Bezier.CalculateQuadBezierPoint(step / (float)count, points[i - 1], a, b, points[i]));
        }
        return line;

        Vector3 DirectionAt(int i) =>
            i == 0 ? startDirection : i == points.Count - 1 ? endDirection : (points[i + 1] - points[i - 1]).Normalized();
    }
}
