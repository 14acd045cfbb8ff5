namespace Streethaul.Sim.Traffic;

/// <summary>How one driver differs from others. Chosen at random once, when the car is created.</summary>
public struct TrafficBehaviorComponent
{
    /// <summary>Factor of the distances to cars ahead.</summary>
    public float TailgateRate;

    /// <summary>How fast the throttle approaches its target; 0 if it changes at once.</summary>
    public float AccelerationRate;

    /// <summary>Factor of the speed limit.</summary>
    public float SpeedingRate;

    /// <summary>Seconds that the driver waits before pulling away.</summary>
    public float IdleInputDuration;
    public float ApproachDistanceRate;
    public float ApproachDistanceRateSoft;

    /// <summary>Simulation time from which the car may pull away; 0 until the driver begins to wait.</summary>
    public float InputTime;
}

/// <summary>Smallest and largest value of each rate, on templates that don't use the city's kinds of drivers.</summary>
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

/// <summary>Enabled until the driver's rates have been chosen.</summary>
public struct TrafficBehaviorInitTag;

/// <summary>A kind of driver: how common it is, and the smallest and largest value of each rate.</summary>
public record TrafficBehaviorConfig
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
