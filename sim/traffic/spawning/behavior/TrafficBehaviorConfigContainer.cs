namespace Streethaul.Sim.Traffic;

/// <summary>A kind of driver, as defined in content.</summary>
public sealed record TrafficBehaviorData : TrafficBehaviorConfig
{
    public string Name { get; init; } = "";
    public Vector2 RandomChangeLaneDuration { get => ChangeLaneDuration; init => ChangeLaneDuration = value; }
}

/// <summary>The kinds of drivers in a city.</summary>
public sealed class TrafficBehaviorConfigContainer : AssetRecord
{
    /// <summary>If not set, all drivers behave alike.</summary>
    public bool UseRandomBehavior { get; set; }

    public List<TrafficBehaviorData> Behaviors { get; set; } =
    [
        new() { Name = "Default", Weight = 0.5f, IdleInputDuration = new(0, 1) },
        new()
        {
            Name = "Considerateness",
            Weight = 0.2f,
            TailgateRate = new(0.9f, 1.2f),
            AccelerationRate = new(2, 5),
            SpeedingRate = new(0.9f, 1.1f),
            IdleInputDuration = new(0, 2),
            RandomChangeLaneDuration = new(20, 30),
            ApproachDistanceRate = new(0.7f, 1),
            ApproachDistanceRateSoft = new(0.7f, 1),
        },
        new()
        {
            Name = "Passive", Weight = 0.1f, TailgateRate = new(1, 1.5f), AccelerationRate = new(1, 2), SpeedingRate = new(0.7f, 0.9f),
            IdleInputDuration = new(2, 4), ApproachDistanceRate = new(1, 1.5f), ApproachDistanceRateSoft = new(1, 1.5f),
        },
        new()
        {
            Name = "Aggresive",
            Weight = 0.05f,
            TailgateRate = new(0.5f, 0.9f),
            AccelerationRate = new(5, 10),
            SpeedingRate = new(1.1f, 1.4f),
            RandomChangeLaneDuration = new(5, 10),
            ApproachDistanceRate = new(0.2f, 0.5f),
            ApproachDistanceRateSoft = new(0.2f, 0.5f),
        },
    ];
}

public sealed class TrafficBehaviorConfigAuthoring : SyncConfigBase
{
    public TrafficBehaviorConfigContainer? trafficBehaviorConfig;
}

sealed class TrafficBehaviorConfigAuthoringBaker : Baker<TrafficBehaviorConfigAuthoring>
{
    protected override void Bake(TrafficBehaviorConfigAuthoring authored) =>
        AddComponent(CreateAdditionalEntity(), new TrafficBehaviorConfigReference { Config = Create(authored.trafficBehaviorConfig) });

    internal static TrafficBehaviorConfigArray Create(TrafficBehaviorConfigContainer? container)
    {
        if (container is not { Behaviors.Count: > 0 })
            return new TrafficBehaviorConfigArray();
        return new TrafficBehaviorConfigArray
        {
            CustomBehavior = container.UseRandomBehavior,
            SumWeight = container.Behaviors.Sum(static kind => kind.Weight),
            Data = [.. container.Behaviors],
        };
    }
}
