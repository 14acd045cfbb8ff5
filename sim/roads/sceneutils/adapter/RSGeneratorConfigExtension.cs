/*
 * Copies an RSGeneratorConfig onto a RoadSegmentCreator in separate steps around the creation of a
 * road. The first step looks up the road's name in the config's custom entries, the second depends
 * on the RSGenType, and the last works on the finished paths. Nothing is stored here: all results
 * end up in the creator and its Crosswalks, Paths and traffic light objects.
 */
namespace Streethaul.Sim.Roads.Runtime;

public static class RSGeneratorConfigExtension
{
    /// <summary>Call this before the road is created.</summary>
    public static void ApplyPreCreationSplineSettings(this RSGeneratorConfig config, RoadSegmentCreator creator, string name)
    {
        // Without a matching entry, the creator keeps its own values.
        if (!config.GetData(name, out var data))
            return;
        // This only switches one-way on. If ForceOneway is false, the creator's oneWay stays and
        // ReverseDirection has no effect.
        if (data.ForceOneway)
        {
            creator.oneWay = true;
            creator.shouldRevertDirection = data.ReverseDirection;
        }
        if (data.CustomLaneCount)
            creator.laneCount = data.LaneCount;
        // Unlike the lane count, this has no switch: an entry with DividerWidth 0 sets the divider
        // to 0.
        creator.dividerWidth = data.DividerWidth;
    }

    public static void ApplySettings(this RSGeneratorConfig config, RoadSegmentCreator creator, RSGenType rsGenType, string name)
    {
        var crosswalks = creator.Crosswalks;
        // Must precede ApplyToSplineRoad, which reads this flag. Custom templates keep their own.
        if (rsGenType != RSGenType.CustomTemplate)
            crosswalks.addPedestrianNodes = config.ShouldAddPedestrianNodes(name);
        if (rsGenType == RSGenType.SplineRoad)
            ApplyToSplineRoad(config, creator, name);
        if (rsGenType == RSGenType.Crossing)
            ApplyToCrossing(config, creator);

        crosswalks.crossWalkNodeShape = config.nodeShapeType;
        crosswalks.crosswalkNodeWidth = config.crosswalkWidth;
        crosswalks.crosswalkNodeHeight = config.crosswalkHeight;
        if (config.pedestrianPathWidthType == RSGeneratorConfig.WidthType.Custom)
        {
            creator.SetCustomPedestrianWidth(config.pedestrianPathWidth, includeCrosswalk: false);
            crosswalks.pedestrianRouteWidth = config.pedestrianPathWidth; // Nodes that are created later take their width from here.
        }
        if (config.crosswalkOffsetType == RSGeneratorConfig.CrosswalkOffsetType.Custom)
            crosswalks.customCrossWalkOffset = config.crosswalkOffset;
    }

    static void ApplyToSplineRoad(RSGeneratorConfig config, RoadSegmentCreator creator, string name)
    {
        // A matching entry wins even if its limit is 0: with splineSpeedLimit 50, the road gets 0,
        // not 50.
        creator.Paths.straightRoadPathSpeedLimit = config.GetSpeedLimit(name, out var speedLimit) ? speedLimit : config.splineSpeedLimit;
        if (!creator.Crosswalks.addPedestrianNodes)
            return;
        creator.SetAllCrosswalkEnabled(false);
        creator.Crosswalks.addAlongLine = true;
        creator.Crosswalks.lineNodeOffset = config.lineNodeOffset;
        creator.Crosswalks.nodeSpacing = config.nodeSpacing;
    }

    static void ApplyToCrossing(RSGeneratorConfig config, RoadSegmentCreator creator)
    {
        creator.Paths.straightRoadPathSpeedLimit = config.straightSpeedLimit;
        creator.Paths.turnRoadPathSpeedLimit = config.turnSpeedLimit;
        // Custom without a container leaves the crossroad's lights unchanged.
        if (config.crossingLightType == RSGeneratorConfig.LightType.Custom && config.sharedLightStateContainer is not null)
            creator.trafficLightCrossroad?.SharedStateContainer = config.sharedLightStateContainer;
    }

    public static void ApplyPostCreationSplineSettings(this RSGeneratorConfig config, RoadSegmentCreator creator)
    {
        // Nodes are stripped first, so that spawn nodes are generated for the thinned paths.
        if (config.stripOutNodes)
            creator.StripNodes(config.minStripAngle, config.minStripDistance, allowCustomSegment: false, iterations: 1);
        if (config.generateInnerPathSpawnNodes)
            creator.GeneratePathInnerSpawnNodes(config.minNodeOffsetDistance);
    }
}
