using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The kinds of road pieces that the editor offers, with their names and first settings.</summary>
static class EditorPieces
{
    /// <summary>Distance in metres from the middle of a road to its ends, unless its settings say otherwise.</summary>
    const float HalfRoad = 15;

    /// <summary>All names that <see cref="NameOf"/> returns.</summary>
    public static IEnumerable<string> Names => PieceNames.All.Values.Append(FreeRoad);

    const string FreeRoad = "Road";

    /// <summary>
    /// Returns the name of what the user sees in a piece. Built junctions and roads with parking places are free pieces too, but nobody
    /// would call them that.
    /// </summary>
    public static string NameOf(RoadSegmentCreator piece) => piece switch
    {
        { roadSegmentType: RoadSegmentType.CustomSegment, TrafficNodeCount: > 2 } => PieceNames.All[RoadSegmentType.DefaultCrossRoad],
        { roadSegmentType: RoadSegmentType.CustomSegment, TrafficNodeCount: 2 } => FreeRoad,
        _ => PieceNames.All[piece.roadSegmentType],
    };

    /// <summary>Size of the grid to which pieces snap, in metres. It makes it easy to place two ends opposite each other.</summary>
    public const float Grid = 5;

    /// <summary>
    /// Distance in metres between two nodes of a walkway along a bent road. People walk straight from one node to the next. In the editor's
    /// sharp bends, a longer distance would lead them onto the road.
    /// </summary>
    public const float WalkwayStep = 5;

    /// <summary>Gives a placer settings of its own, so that changes in the editor don't affect other scenes.</summary>
    /// <param name="isAlive">Whether a city runs there, in which traffic lights change.</param>
    public static void SetUp(RoadSegmentPlacer placer, bool isAlive)
    {
        var config = TownPieces.CreateConfig();
        placer.roadSegmentCreatorConfig = config;
        placer.RoadSegmentCreatorTemplate = TownPieces.CreateTemplate(config, TownLights.CreateCycles());
        placer.roadSnapPosition = false;
        config.SnapLayerMask = Layers.Mask(Layers.Ground);
        config.DestroySourceAfterGeneration = true; // lines don't know to what their built streets were joined later
        if (isAlive)
            return;
        config.PedestrianLightTemplate = WithoutCity(TownLights.PedestrianLight);
        foreach (var heads in config.LightTemplates.Keys.ToArray())
            config.LightTemplates[heads] = WithoutCity(TownLights.TrafficLight);
    }

    static Template WithoutCity(Template post) => new(post.Name, o =>
    {
        post.Fill(o);
        o.Get<TrafficLightObjectAuthoring>()!.AutoRegister = false;
    });

    /// <summary>Sets the first settings of a new piece. The saved network contains only the differences from them.</summary>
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

    /// <summary>Has to be called after the paths of the piece were created.</summary>
    public static void Finish(RoadSegmentCreator creator)
    {
        if (creator.roadSegmentType == RoadSegmentType.MergeStraightRoad)
            TownPieces.LetLanesMerge(creator);
        LightsPart.MatchPosts(creator);
    }
}
