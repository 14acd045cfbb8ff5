namespace Streethaul.Sim.Traffic;

// These components give a scene its traffic configs, and replace them while it runs. The settings are explained in the config records.

public sealed class TrafficApproachConfigAuthoring : RecordConfigAuthoring<TrafficApproachConfigReference, TrafficApproachConfig>
{
    public override TrafficApproachConfigReference CreateConfig(TrafficApproachConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficChangeLaneConfigAuthoring : RecordConfigAuthoring<TrafficChangeLaneConfigReference, TrafficChangeLaneConfig>
{
    public override TrafficChangeLaneConfigReference CreateConfig(TrafficChangeLaneConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficNavConfigAuthoring : RecordConfigAuthoring<TrafficDestinationConfigReference, TrafficDestinationConfig>
{
    public override TrafficDestinationConfigReference CreateConfig(TrafficDestinationConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficRailConfigAuthoring : RecordConfigAuthoring<TrafficRailConfigReference, TrafficRailConfig>
{
    public override TrafficRailConfigReference CreateConfig(TrafficRailConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficCustomDestinationConfigAuthoring
    : RecordConfigAuthoring<TrafficCustomDestinationConfigReference, TrafficCustomDestinationConfig>
{
    public override TrafficCustomDestinationConfigReference CreateConfig(TrafficCustomDestinationConfig blobRef) =>
        new() { Config = blobRef };
}

public sealed class TrafficNpcObstacleConfigAuthoring : RecordConfigAuthoring<TrafficNpcObstacleConfigReference, TrafficNpcObstacleConfig>
{
    public override TrafficNpcObstacleConfigReference CreateConfig(TrafficNpcObstacleConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficCollisionConfigAuthoring : RecordConfigAuthoring<TrafficCollisionConfigReference, TrafficCollisionConfig>
{
    public override TrafficCollisionConfigReference CreateConfig(TrafficCollisionConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficAvoidanceConfigAuthoring : RecordConfigAuthoring<TrafficAvoidanceConfigReference, TrafficAvoidanceConfig>
{
    public override TrafficAvoidanceConfigReference CreateConfig(TrafficAvoidanceConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficAntistuckConfigAuthoring : RecordConfigAuthoring<TrafficAntistuckConfigReference, TrafficAntistuckConfig>
{
    public override TrafficAntistuckConfigReference CreateConfig(TrafficAntistuckConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficHornConfigAuthoring : RecordConfigAuthoring<TrafficHornConfigReference, TrafficHornConfig>
{
    public override TrafficHornConfigReference CreateConfig(TrafficHornConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficNavMeshLoaderConfigAuthoring
    : RecordConfigAuthoring<TrafficNavMeshLoaderConfigReference, TrafficNavMeshLoaderConfig>
{
    public override TrafficNavMeshLoaderConfigReference CreateConfig(TrafficNavMeshLoaderConfig blobRef) => new() { Config = blobRef };
}

public sealed class TrafficParkingConfigAuthoring : RecordConfigAuthoring<TrafficParkingConfigReference, TrafficParkingConfig>
{
    public CitySettingsInitializerBase? citySettingsInitializer;

    public override TrafficParkingConfigReference CreateConfig(TrafficParkingConfig blobRef) => new() { Config = blobRef };

    /// <summary>A scene object that is driven by its own physics can't be aligned exactly with its place.</summary>
    protected override TrafficParkingConfig CreateConfigBlob() =>
        Config with { AligmentAtNode = Config.AligmentAtNode && citySettingsInitializer is not { KelvoSimulation: false } };
}

/// <summary>
/// Gives a city its settings for casts, and sets what they hit: layers in a city of scene objects, categories of bodies in one of pure
/// entities. Each bit of a mask stands for one of them.
/// </summary>
public sealed class TrafficRaycastConfigAuthoring : RecordConfigAuthoring<RaycastConfigReference, RaycastConfig>
{
    public CitySettingsInitializerBase? citySettingsInitializer;
    public TrafficSettings? trafficSettings;
    public uint hybridModeFilter = 1 << 14 | 1 << 15 | 1 << 16;
    public uint raycastOnlyFilter = 1 << 14 | 1 << 15 | 1 << 16;
    public uint raycastNPCFilter = 1 << 17;
    public uint hybridModeLayer = 1 << 15 | 1 << 16;
    public uint raycastOnlyLayer = 1 << 15 | 1 << 16;
    public uint raycastNpcLayer = 1 << 17;

    bool KelvoSimulation => citySettingsInitializer?.KelvoSimulation ?? true;

    public override RaycastConfigReference CreateConfig(RaycastConfig blobRef) => new() { Config = blobRef };
    protected override RaycastConfig CreateConfigBlob() => Config with { RaycastFilter = RaycastFilter() };

    uint RaycastFilter()
    {
        if (trafficSettings?.TrafficSettingsConfig is not { } settings)
            return uint.MaxValue;
        var people = KelvoSimulation ? raycastNPCFilter : raycastNpcLayer;
        var findsPeople = settings.DetectNpcMode == DetectNpcMode.Raycast;
        return settings.DetectObstacleMode switch
        {
            DetectObstacleMode.RaycastOnly => (KelvoSimulation ? raycastOnlyFilter : raycastOnlyLayer) | (findsPeople ? people : 0),
            DetectObstacleMode.Hybrid => (KelvoSimulation ? hybridModeFilter : hybridModeLayer) | (findsPeople ? people : 0),
            // Obstacles are calculated. If casts hit them too, or even the road, no car would ever drive.
            _ => findsPeople ? people : uint.MaxValue,
        };
    }
}
