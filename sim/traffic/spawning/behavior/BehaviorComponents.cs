namespace Streethaul.Sim.Traffic;

/// <summary>How one driver differs from others. Drawn once, when the car is made.</summary>
public struct TrafficBehaviorComponent
{
    /// <summary>Multiplies the distances to cars ahead.</summary>
    public float TailgateRate;

    /// <summary>How fast the throttle follows its target; 0 lets it jump there.</summary>
    public float AccelerationRate;

    /// <summary>Multiplies the speed limit.</summary>
    public float SpeedingRate;

    /// <summary>Seconds that the driver takes to pull away.</summary>
    public float IdleInputDuration;
    public float ApproachDistanceRate;
    public float ApproachDistanceRateSoft;

    /// <summary>World time from which the car may pull away; 0 while it needn't wait.</summary>
    public float InputTime;
}

/// <summary>Least and most of each rate, on templates that don't take them from a common profile.</summary>
public struct TrafficCustomBehaviorComponent
{
    public Vector2 TailgateRate;
    public Vector2 AccelerationRate;
    public Vector2 SpeedingRate;
    public Vector2 IdleInputDuration;
    public Vector2 ChangeLaneDuration;
    public Vector2 ApproachDistanceRate;
    public Vector2 ApproachDistanceRateSoft;
}

/// <summary>Enabled until the driver's rates are drawn.</summary>
public struct TrafficBehaviorInitTag;

/// <summary>A kind of driver: how common it is, and least and most of each rate.</summary>
public sealed record TrafficBehaviorConfig
{
    public float Weight { get; init; } = 1;
    public Vector2 TailgateRate { get; init; } = Vector2.One;
    public Vector2 AccelerationRate { get; init; }
    public Vector2 SpeedingRate { get; init; } = Vector2.One;
    public Vector2 IdleInputDuration { get; init; }
    public Vector2 ChangeLaneDuration { get; init; }
    public Vector2 ApproachDistanceRate { get; init; } = Vector2.One;
    public Vector2 ApproachDistanceRateSoft { get; init; } = Vector2.One;
}

public sealed record TrafficBehaviorConfigArray
{
    public bool CustomBehavior { get; init; }
    public float SumWeight { get; init; }
    public TrafficBehaviorConfig[] Data { get; init; } = [];

    public bool IsEnabled => CustomBehavior && SumWeight > 0;
}

public struct TrafficBehaviorConfigReference
{
    public TrafficBehaviorConfigArray Config;
}
