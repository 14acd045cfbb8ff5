namespace Streethaul.Sim.Traffic;

/// <summary>What a car does after a collision, and how it drives round obstacles. Distances in metres, times in seconds.</summary>
public sealed record TrafficCollisionConfig
{
    public float IdleDuration { get; init; } = 3;
    public bool AvoidStuckedCollision { get; init; } = true;
    public float IgnoreCollisionDuration { get; init; } = 2;
    public float CollisionDuration { get; init; } = 1;

    /// <summary>Seconds between two checks whether the car has to back off.</summary>
    public float CalculationCollisionFrequency { get; init; } = 1;

    /// <summary>Seconds by which the next check comes later if the car has backed off.</summary>
    public float RepeatAvoidanceFrequency { get; init; } = 5;

    /// <summary>Cosine of the angle between two cars' directions within which they hit each other with their fronts or rears.</summary>
    public float ForwardDirectionValue { get; init; } = 0.6f;

    /// <summary>Cosine of the angle within which a car counts as hit from the side.</summary>
    public float SideDirectionValue { get; init; } = 0.8f;

    public float StuckDistanceSQ { get; init; } = 1;
    public float StuckDuration { get; init; } = 2;
    public float PostActivationDelay { get; init; } = 3;
    public float DefaultReverseDistance { get; init; } = 5;
    public float DefaultReverseDuration { get; init; } = 3;
    public AvoidanceType AvoidanceType { get; init; } = AvoidanceType.Advanced;
    public float ReverseDistanceToObstacle { get; init; } = 0.5f;
    public float MaxDistanceToObstacle { get; init; } = 2;
    public float MinOffsetToChangeLane { get; init; } = 1;
    public float LaneGapLateral { get; init; } = 1;
    public float LateralRetryOffset { get; init; } = 2;
    public float LateralAvoidanceAchieveDistance { get; init; } = 2;
    public float DistanceToEndCheckLight { get; init; } = 8;
    public int MaxRetryCount { get; init; } = 3;
    public bool CheckIncomingVehicles { get; init; } = true;
    public float OppositeLaneMaxObstacleDistanceSq { get; init; } = 50 * 50;
    public float MaxRoadSideLateralDistance { get; init; }
    public float ReturnTargetPathDistance { get; init; } = 8;
    public float ReturnRetryDistance { get; init; } = 4;
    public float ReturnTargetAchieveDistance { get; init; } = 1;
    public float LateralAvoidanceOffset { get; init; } = 1;
    public float ReverseOnStuckDistance { get; init; } = 5;
    public float ReverseOnStuckDuration { get; init; } = 3;
    public float ReverseOnStuckAchieve { get; init; } = 1;
    public float PlayerWaitDuration { get; init; } = 5;
    public float PlayerMinOverlap { get; init; } = 1;

    /// <summary>Whether cars also drive round a standing oncoming car that has a driver. Such a car may only be waiting.</summary>
    public bool PassesCarsWithDriver { get; init; } = true;
}

public enum AvoidanceType
{
    /// <summary>The car backs up, then tries again.</summary>
    Simple = 0,

    /// <summary>The car drives round the obstacle.</summary>
    Advanced = 1,
}

public struct TrafficCollisionConfigReference
{
    public TrafficCollisionConfig Config;
}

public sealed record TrafficAvoidanceConfig
{
    public float CustomAchieveDistance { get; init; } = 0.5f;
    public bool ResolveCyclicObstacle { get; init; } = true;

    /// <summary>
    /// Whether obstacles found by casts count, too. Otherwise, two cars that block each other aren't noticed if they detect each other only
    /// by casts, unless one of them backs out of its parking place.
    /// </summary>
    public bool CountSeenObstacles { get; init; }
}

public struct TrafficAvoidanceConfigReference
{
    public TrafficAvoidanceConfig Config;
}

/// <summary>When a car that gets nowhere is removed.</summary>
public sealed record TrafficAntistuckConfig
{
    /// <summary>Seconds without progress after which the car is removed.</summary>
    public float ObstacleStuckTime { get; init; } = 15;

    /// <summary>Metres along the path that count as progress.</summary>
    public float StuckDistanceDiff { get; init; } = 0.3f;
    public bool CullOutOfTheCameraOnly { get; init; } = true;
}

public struct TrafficAntistuckConfigReference
{
    public TrafficAntistuckConfig Config;
}
