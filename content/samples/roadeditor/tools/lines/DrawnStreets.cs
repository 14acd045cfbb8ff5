using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>Generates streets from the user's lines. The name of a line begins with the kind of its street.</summary>
static class DrawnStreets
{
    public const string Usual = "Street";

    /// <summary>Shortest road in metres that is built behind the last junction of a line.</summary>
    const float ShortestEnd = 4;

    static readonly RSGeneratorConfig.CustomRoadData[] kinds =
    [
        new() { RoadKeyName = "Side street", SpeedLimit = 30 },
        new() { RoadKeyName = "Main road", SpeedLimit = 60, CustomLaneCount = true, LaneCount = 2 },
        new() { RoadKeyName = "Avenue", SpeedLimit = 50, CustomLaneCount = true, LaneCount = 2, DividerWidth = 2 },
        new() { RoadKeyName = "One-way street", SpeedLimit = 40, ForceOneway = true },
        new() { RoadKeyName = Usual, SpeedLimit = 50 },
    ];

    public static IEnumerable<string> Kinds => kinds.Select(static kind => kind.RoadKeyName!);

    public static DrawnStreetGenerator GeneratorOf(EditedNetwork network) =>
        network.Placer.Get<DrawnStreetGenerator>() ?? network.Placer.Object.Add<DrawnStreetGenerator>(g => SetUp(g, network));

    static void SetUp(DrawnStreetGenerator generator, EditedNetwork network)
    {
        generator.minRoadLength = ShortestEnd;
        generator.roadParent = network.Roads;
        generator.sourceRoadParent = network.Roads.looseParts!.Transform;
        generator.config = new()
        {
            RoadSegmentCreatorTemplate = network.Placer.RoadSegmentCreatorTemplate,
            customDatas = [.. kinds],
            crosswalkWidth = TownPieces.WalkwayWidth,
            crosswalkHeight = 2,
            nodeSpacing = EditorPieces.WalkwayStep,
        };
        generator.settings = new(connectCrosswalks: true)
        {
            LaneWidth = TownPieces.LaneWidth,
            CrosswalkOffset = TownPieces.CrosswalkOffset,
            PedestrianRouteWidth = TownPieces.WalkwayWidth,
        };
    }

    /// <summary>The user may have changed these settings since the last time.</summary>
    static void ApplySettings(RoadSegmentCreatorConfig settings, DrawnStreetGenerator generator)
    {
        generator.network = settings.Network;
        generator.config.stripOutNodes = settings.StripNodes;
        generator.config.minStripAngle = settings.MinStripAngle;
        generator.config.minStripDistance = settings.MinStripDistance;
        generator.config.generateInnerPathSpawnNodes = settings.GenerateSpawnNodes;
        generator.config.minNodeOffsetDistance = settings.MinSpawnNodeOffset;
    }

    /// <summary>
    /// Builds roads from all lines. They replace the roads built from these lines before, except for those that the user has changed.
    /// </summary>
    /// <returns>Number of old roads that were kept, because the user has changed them.</returns>
    public static int Build(EditedNetwork network, PiecesPart pieces)
    {
        var generator = GeneratorOf(network);
        ApplySettings(network.Config, generator);
        Dictionary<int, int> numbers = [];
        foreach (var piece in generator.Bindings)
        {
            piece.lockAutoRecreation = BuiltPiece.IsChanged(piece.RoadSegmentCreator!, pieces, network);
            if (!piece.lockAutoRecreation)
                numbers[piece.bindingHash] = EditedNetwork.NumberOf(piece.RoadSegmentCreator!);
        }
        var built = generator.Build(network.Placer);
        foreach (var street in generator.Streets)
            LeadAlong(street);
        foreach (var piece in built)
        {
            // The piece keeps its number, because routes and other parts refer to it.
            numbers.Remove(piece.Get<RSSceneBinding>()!.bindingHash, out var number);
            network.Adopt(piece, number);
            if (!piece.IsCustomStraight)
                Furnish(piece);
            else if (network.Config.SnapOnCreate)
                piece.SnapSegment();
        }
        if (network.Config.DestroySourceAfterGeneration)
            generator.DestroySources();
        return generator.lockedSegments.Count;
    }

    /// <summary>
    /// The generator builds straight lines between many points. A street without junctions gets the curve that the user has drawn instead,
    /// so that it begins exactly at the end of another road, and can be bent at the points of its line.
    /// </summary>
    static void LeadAlong(DrawnStreet street)
    {
        if (street.Get<SplineCacheData>()?.Segments is [{ IsCustomStraight: true } road])
            BentRoad.Lead(road, street.GetControlPoints());
    }

    /// <summary>A junction with only two ends needs no crosswalk, at which cars would have to stop.</summary>
    static void Furnish(RoadSegmentCreator junction)
    {
        if (junction.TrafficNodeCount == 2)
            junction.SetAllCrosswalkEnabled(false);
        FreePieces.AddLightPosts(junction);
    }
}
