using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The kinds of road pieces as the editor offers them: what it calls them, and with which settings they begin.</summary>
static class EditorPieces
{
    /// <summary>In the order of the buttons.</summary>
    public static readonly IReadOnlyDictionary<RoadSegmentType, string> Names = new Dictionary<RoadSegmentType, string>
    {
        [RoadSegmentType.DefaultCrossRoad] = "Crossroad",
        [RoadSegmentType.Roundabout] = "Roundabout",
        [RoadSegmentType.CustomStraightRoad] = "Bent road",
        [RoadSegmentType.StraightRoad] = "Straight road",
        [RoadSegmentType.TurnRoad] = "Corner",
        [RoadSegmentType.MergeCrossRoad] = "Main crossing",
        [RoadSegmentType.MergeStraightRoad] = "Lanes merge",
        [RoadSegmentType.MergeCrossRoadToOneWayRoad] = "One-way arms",
        [RoadSegmentType.OneWayStraight] = "One-way road",
        [RoadSegmentType.OneWayTurn] = "One-way corner",
        [RoadSegmentType.CustomSegment] = "Free piece",
    };

    /// <summary>Metres from the middle of a new road to its ends.</summary>
    const float HalfRoad = 15;

    public static string NameOf(RoadSegmentType type) => Names[type];

    /// <summary>Of the grid on which pieces lie, in metres: their ends face each other without much care.</summary>
    public const float Grid = 5;

    /// <summary>
    /// Metres between two nodes of a walkway along a bent road. People walk straight on from one to the next, and roads bend sharply here:
    /// over more metres they would come onto the road.
    /// </summary>
    const float WalkwayStep = 5;

    /// <summary>Gives a placer values of its own, so that what one sets here changes no other scene.</summary>
    /// <param name="isAlive">A city runs there, and its lights go on and off.</param>
    public static void SetUp(RoadSegmentPlacer placer, bool isAlive)
    {
        var config = TownPieces.CreateConfig();
        placer.roadSegmentCreatorConfig = config;
        placer.RoadSegmentCreatorTemplate = TownPieces.CreateTemplate(config, TownLights.CreateCycles());
        placer.roadSnapPosition = false;
        config.SnapLayerMask = Layers.Mask(Layers.Ground);
        if (isAlive)
            return;
        config.PedestrianLightTemplate = Dark(TownLights.PedestrianLight);
        foreach (var heads in config.LightTemplates.Keys.ToArray())
            config.LightTemplates[heads] = Dark(TownLights.TrafficLight);
    }

    static Template Dark(Template post) => new(post.Name, o =>
    {
        post.Fill(o);
        o.Get<TrafficLightObjectAuthoring>()!.AutoRegister = false;
    });

    /// <summary>What a new piece begins with. The record of a network keeps only what differs from it.</summary>
    public static void SetUp(RoadSegmentCreator creator, RoadSegmentType type)
    {
        creator.roadSegmentType = type;
        creator.autoRecalculateCrossroad = true;
        TownPieces.SetUp(creator);
        creator.Crosswalks.nodeSpacing = WalkwayStep;
        TownPieces.MakeRoom(creator);
        if (type is RoadSegmentType.CustomStraightRoad
            or RoadSegmentType.StraightRoad
            or RoadSegmentType.OneWayStraight
            or RoadSegmentType.CustomSegment)
        {
            creator.crossroadWidth = HalfRoad;
        }
        if (type == RoadSegmentType.Roundabout)
            creator.customCreator = creator.Object.Add<Roundabout>(TownPieces.SetUp);
    }

    /// <summary>After the piece has been laid out.</summary>
    public static void Finish(RoadSegmentCreator creator)
    {
        if (creator.roadSegmentType == RoadSegmentType.MergeStraightRoad)
            TownPieces.LetLanesMerge(creator);
        // Without posts, cars would wait at lights that nobody sees.
        if (!creator.Lights.addTrafficLights)
            creator.trafficLightCrossroad!.HasLights = false;
    }
}
