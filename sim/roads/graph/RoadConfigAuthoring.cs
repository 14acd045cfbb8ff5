/*
 * Turns the road settings edited in a scene into the config that road systems read, and adds the
 * components for road statistics and the path graph. The two updaters work alike: their fields
 * start with the defaults of the config record, CreateConfigBlob builds a new record from the
 * fields, and CreateConfig wraps it in the reference struct that systems look up. The two bakers
 * each add one component with default values.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Sets what is allowed at each type of traffic node.</summary>
public sealed class TrafficRoadConfigAuthoring : RuntimeConfigUpdater<TrafficRoadConfigReference, TrafficRoadConfig>
{
    /// <summary>
    /// Order and duplicates in these lists don't matter, because Flags only sets one bit per type.
    /// An empty list gives 0, which allows no type.
    /// </summary>
    public List<TrafficNodeType> routeRandomizeNodes =
        TrafficRoadConfig.Types(new TrafficRoadConfig().IsAvailableForRouteRandomizeSpawningFlags);
    public List<TrafficNodeType> availableForSpawnNodes = TrafficRoadConfig.Types(new TrafficRoadConfig().IsAvailableForSpawnFlags);
    public List<TrafficNodeType> availableForSpawnTargetNodes =
        TrafficRoadConfig.Types(new TrafficRoadConfig().IsAvailableForSpawnTargetFlags);
    public List<TrafficNodeType> linkedNodes = TrafficRoadConfig.Types(new TrafficRoadConfig().LinkedNodeFlags);

    public override TrafficRoadConfigReference CreateConfig(TrafficRoadConfig blobRef) => new() { Config = blobRef };

    /// <summary>
    /// A setting that isn't copied here keeps the record's default, whatever was chosen in the
    /// scene.
    /// </summary>
    protected override TrafficRoadConfig CreateConfigBlob() => new()
    {
        IsAvailableForRouteRandomizeSpawningFlags = TrafficRoadConfig.Flags(routeRandomizeNodes),
        IsAvailableForSpawnFlags = TrafficRoadConfig.Flags(availableForSpawnNodes),
        IsAvailableForSpawnTargetFlags = TrafficRoadConfig.Flags(availableForSpawnTargetNodes),
        LinkedNodeFlags = TrafficRoadConfig.Flags(linkedNodes),
    };
}

public sealed class TrafficRoadOverlapConfigAuthoring : RuntimeConfigUpdater<TrafficRoadOverlapConfigReference, TrafficRoadOverlapConfig>
{
    public TrafficNodeCalculateOverlapSystem.CalculateMethod calculateMethod = new TrafficRoadOverlapConfig().CalculateMethod;
    /// <summary>
    /// With 1.15, a car whose reach is 4 blocks nodes that are nearer than 4.6.
    /// </summary>
    public float sizeMultiplier = new TrafficRoadOverlapConfig().SizeMultiplier;

    public override TrafficRoadOverlapConfigReference CreateConfig(TrafficRoadOverlapConfig blobRef) => new() { Config = blobRef };

    protected override TrafficRoadOverlapConfig CreateConfigBlob() =>
        new() { CalculateMethod = calculateMethod, SizeMultiplier = sizeMultiplier };
}

/// <summary>Makes baking count the nodes of the authored roads.</summary>
public sealed class RoadStatConfigAuthoring : SceneComponent;

sealed class RoadStatConfigBaker : Baker<RoadStatConfigAuthoring>
{
    protected override void Bake(RoadStatConfigAuthoring authored) => AddComponent(GetEntity(), new RoadStatConfig());
}

/// <summary>
/// Creates the entity to which baking adds the paths of the scene's roads.
/// Without it, there is no road graph, not even for streets that are added later.
/// </summary>
public sealed class PathGraphEntityAuthoring : SceneComponent;

sealed class PathGraphEntityBaker : Baker<PathGraphEntityAuthoring>
{
    /// <summary>
    /// The graph gets an additional entity, not the one that belongs to the authoring object.
    /// </summary>
    protected override void Bake(PathGraphEntityAuthoring authored) => AddComponent(CreateAdditionalEntity(), new PathGraphReference());
}
