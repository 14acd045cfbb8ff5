namespace Streethaul.Sim.Roads;

/// <summary>An empty road piece, ready for <see cref="SegmentGeneration.Create(RoadSegmentCreator, RoadSegmentType)"/>.</summary>
public static class RoadSegmentTemplate
{
    /// <summary>The piece has two groups of lights, for roads that cross each other. All pieces share the same light cycles.</summary>
    public static Template Create(RoadSegmentCreatorConfig config, SharedLightStateContainer lights) => new("RoadSegment", o =>
    {
        o.Add<RoadSegment>();
        var crossroad = o.Add<TrafficLightCrossroad>(added =>
        {
            added.TrafficLightHandlerTemplate = CrossroadLights.HandlerTemplate;
            added.SharedStateContainer = lights;
        });
        crossroad.SetSettings(lights, syncHandlers: true);
        var creator = o.Add<RoadSegmentCreator>();
        creator.trafficLightCrossroad = crossroad;
        creator.UseConfig(config);
    });

    /// <summary>Copies the shared values to the creator, where they can be changed later.</summary>
    public static void UseConfig(this RoadSegmentCreator creator, RoadSegmentCreatorConfig config)
    {
        creator.roadSegmentCreatorConfig = config;
        creator.crossroadWidth = config.CrossroadWidth;
        creator.subTrafficNodeDistanceFromCenter = config.SubTrafficNodeDistanceFromCenter;
        creator.customLaneWidth = config.LaneWidth;
        creator.customSubLaneWidth = config.CustomSubLaneWidth;
        creator.subLaneWidth = config.SubLaneWidth;
        creator.Paths = config.Paths.Clone();
        creator.Crosswalks = config.Crosswalks.Clone();
        creator.Lights.addPedestrianLights = config.AddPedestrianLights;
        creator.Lights.addTrafficLights = config.AddTrafficLights;
    }
}
