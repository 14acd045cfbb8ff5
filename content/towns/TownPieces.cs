using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>What all pieces of road in a town have in common.</summary>
static class TownPieces
{
    public const float LaneWidth = 3.5f;

    /// <summary>People cross behind the line at which cars stop.</summary>
    public static readonly Vector3 Crossing = new(1.25f, 0, -1.2f);

    /// <summary>Where walkways end at a dead end. Beside the node there, cars already swing out to turn round.</summary>
    public static readonly Vector3 BeforeLoop = Crossing with { Z = 2.5f };

    /// <summary>
    /// Metres on either side of a walkway's middle within which people choose their places: between the lamps at the kerb and the trees.
    /// </summary>
    public const float WalkwayWidth = 0.5f;

    /// <summary>Metres between two ends that are laid against each other.</summary>
    public const float Joint = 5;

    /// <summary>Loops are long, and a bus cuts every corner.</summary>
    const int PointsOfLoop = 20;

    /// <summary>From the kerb of one road at a junction to the node of the other: round the corner, and over the crossing.</summary>
    const float Corner = 8.5f;

    public static readonly Template Template = CreateTemplate(CreateConfig(), TownLights.Cycles);

    /// <summary>A scene that changes some of the values needs its own.</summary>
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
        CrossWalkOffset = Crossing,
        PedestrianRouteWidth = WalkwayWidth,
        CrosswalkNodeWidth = WalkwayWidth,
    };

    public static Template CreateTemplate(RoadSegmentCreatorConfig config, SharedLightStateContainer cycles)
    {
        foreach (var heads in Enum.GetValues<LightTemplateType>())
            config.LightTemplates[heads] = TownLights.TrafficLight;
        return RoadSegmentTemplate.Create(config, cycles);
    }

    /// <summary>All paths that belong to a lane. Roads that were laid from lines have others below them, on which nobody drives.</summary>
    public static IEnumerable<Path> PathsOf(RoadParent roads) =>
        roads.Object.GetInChildren<TrafficNode>().SelectMany(node => node.Lanes.Concat(node.ExternalLanes)).SelectMany(lane => lane.paths);

    /// <summary>What a new creator doesn't take from its config.</summary>
    public static void SetUp(RoadSegmentCreator creator)
    {
        creator.Crosswalks.addAlongLine = true;

        // Cars that must let people pass at every joint of a road get nowhere.
        creator.SetAllCrosswalkEnabled(creator.IsCrossRoad || creator.roadSegmentType == RoadSegmentType.Roundabout);
        creator.Lights.addTrafficLights = creator.Lights.addPedestrianLights = creator.IsCrossRoad;
        creator.generateSpawnNodes = true;
        creator.Lights.commonLightObjectData.PedestrianLightOffset = Vector3.UnitX;
    }

    public static void SetUp(Roundabout roundabout)
    {
        roundabout.InnerLaneWidth = 4.5f;
        roundabout.OuterRadius = 24;
        roundabout.PedestrianRadiusOffset = 4;
    }

    /// <summary>Moves the arms of a crossroad out as far as the roads across them are wide.</summary>
    public static void MakeRoom(RoadSegmentCreator creator)
    {
        if (!creator.IsCrossRoad)
            return;
        var hasSideRoads = creator.roadSegmentType != RoadSegmentType.DefaultCrossRoad;
        creator.crossroadWidth = Corner + LaneWidth * (hasSideRoads ? creator.subLaneCount : creator.laneCount);
        creator.subTrafficNodeDistanceFromCenter = Corner + LaneWidth * creator.laneCount;
    }

    /// <summary>Where lanes run into one, cars are slow enough to let each other in, and nobody changes lanes any more.</summary>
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

    /// <summary>Where the walkway on the right of a road meets one of its ends: 0 for the start, 1 for the end.</summary>
    public static PedestrianNode EndOnRight(RoadSegmentCreator creator, int end) =>
        EndOnRight(creator.createdTrafficNodes[end], creator.Transform.Forward);

    /// <summary>Where the walkway on the right of a road meets one of its ends.</summary>
    /// <param name="along">In which direction one looks along the road.</param>
    public static PedestrianNode EndOnRight(TrafficNode node, Vector3 along)
    {
        var right = along.RightOnGround();
        var way = node.GetCrosswalkNode(0)!.Transform.Position - node.GetCrosswalkNode(1)!.Transform.Position;
        return node.GetCrosswalkNode(Vector3.Dot(way, right) > 0 ? 0 : 1)!;
    }

    /// <summary>Leads all lanes of an end back to it, each in a loop round the one inside it. A single loop is some 10 m long.</summary>
    public static void TurnBack(RoadSegmentCreator creator, int laneCount)
    {
        creator.Paths.wayPointTurnCurveCount = PointsOfLoop;
        creator.EnsureTrafficNodes(1);
        creator.laneCount = laneCount;
        creator.Recalculate();
        creator.ClearAutoPaths();
        var end = creator.createdTrafficNodes[0];
        for (var lane = 0; lane < laneCount; lane++)
        {
            creator.Paths.stretchFactor = laneCount == 1 ? 5 : LoopBesideOthers(lane);
            creator.Paths.stretchAngle = laneCount == 1 ? 45 : 30;
            creator.ConnectLane(end, end, lane, inverse: false);
        }
    }

    /// <summary>
    /// The stretch factor with which a loop reaches a little farther than the one inside it. If loops left the road at a sharper angle,
    /// cars that set out side by side would touch.
    /// </summary>
    static float LoopBesideOthers(int lane)
    {
        var width = LaneWidth * (2 * lane + 1);
        return 0.73f + 18 / width;
    }

    /// <summary>A smooth line through the points, which leaves the first and reaches the last in the given directions.</summary>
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
