namespace Streethaul.Sim.Traffic;

/// <summary>How cars slow down. Speeds in metres per second, distances in metres.</summary>
public sealed record TrafficApproachConfig
{
    public float MinApproachSpeed { get; init; } = 18 / 3.6f;
    public float MinApproachSpeedSoft { get; init; } = 40 / 3.6f;
    public float OnComingToRedLightSpeed { get; init; } = 18 / 3.6f;
    public float StoppingDistanceToLight { get; init; } = 15;

    /// <summary>Whether cars slow down ahead of a path with a lower limit.</summary>
    public bool AutoBrakeBeforeSpeedLimit { get; init; } = true;
    public float SoftBrakingDistance { get; init; } = 20;
    public float SoftBrakingRate { get; init; } = 0.6f;
    public float BrakingDistance { get; init; } = 10;

    /// <summary>If the next path is shorter, cars also check the limits of the paths after it.</summary>
    public float SkipBrakingPathLength { get; init; } = 5;
}

public struct TrafficApproachConfigReference
{
    public TrafficApproachConfig Config;
}

/// <summary>When and where cars change lanes. Distances in metres, times in seconds.</summary>
public sealed record TrafficChangeLaneConfig
{
    /// <summary>Distance ahead at which a slow car joins the new lane.</summary>
    public float MinChangeLaneOffset { get; init; } = 8;

    /// <summary>Distance ahead at which a fast car joins the new lane.</summary>
    public float MaxChangeLaneOffset { get; init; } = 14;

    public float MaxDistanceToEndOfPath { get; init; } = 6;
    public float MinDistanceToLastCarInLane { get; init; } = 18;
    public float MinSafetyDistanceSq { get; init; } = 2 * 2;
    public float MinTargetLaneCarDistance { get; init; } = 10;
    public float MaxTargetLaneCarDistance { get; init; } = 20;
    public bool CheckTheIntersectedPaths { get; init; } = true;
    public bool IgnoreEmptyIntersects { get; init; } = true;
    public float MaxDistanceToIntersectedPathSQ { get; init; } = 8 * 8;

    /// <summary>Shortest time between two checks whether a car changes lanes.</summary>
    public float MinCheckFrequency { get; init; } = 0.5f;

    /// <summary>Longest time between two of these checks.</summary>
    public float MaxCheckFrequency { get; init; } = 1.5f;
    public float BlockDurationAfterChangeLane { get; init; } = 10;
    public float AchieveDistanceSQ { get; init; } = 2 * 2;
    public int MinCarsToChangeLane { get; init; } = 1;
    public int MinCarDiffToChangeLane { get; init; } = 1;

    /// <summary>Has no effect, since collections grow by themselves.</summary>
    public int ChangeLaneHashMapCapacity { get; init; } = 20;

    /// <summary>A car overtakes if the car ahead is slower by this, in metres per second; 0 turns overtaking off.</summary>
    public float MaxSpeedDiff { get; init; } = 10 / 3.6f;

    /// <summary>Seconds after which a car may change lanes again without a reason.</summary>
    public float RandomChangeLaneFrequency { get; init; } = 10;

    /// <summary>How likely it does so then, from 0 to 1.</summary>
    public float RandomChangeLaneChance { get; init; }
}

public struct TrafficChangeLaneConfigReference
{
    public TrafficChangeLaneConfig Config;
}

/// <summary>How vehicles follow rails.</summary>
public sealed record TrafficRailConfig
{
    public float MaxDistanceToRailLine { get; init; } = 0.06f;
    public float LateralSpeed { get; init; } = 0.4f;
    public float RotationLerpSpeed { get; init; } = 1;
    public float TrainRotationLerpSpeed { get; init; } = 10;
    public bool LerpTram { get; init; } = true;
    public bool LerpTraffic { get; init; } = true;

    /// <summary>
    /// How much slower or faster than the wagon in front of it a wagon may drive to keep its distance: the smallest and the largest factor.
    /// </summary>
    public Vector2 ConvergenceSpeedRate { get; init; } = Convergence(0.2f);
    public float Acceleration { get; init; } = 5;
    public float BrakePower { get; init; } = 3;

    public static Vector2 Convergence(float rate) => new(Math.Clamp(1 - rate, 0, float.MaxValue), Math.Clamp(1 + rate, 0, float.MaxValue));
}

public struct TrafficRailConfigReference
{
    public TrafficRailConfig Config;
}

/// <summary>How cars drive to a single point off their path. Speeds in metres per second.</summary>
public sealed record TrafficCustomDestinationConfig
{
    public float DefaultSpeedLimit { get; init; } = 15 / 3.6f;
    public bool CheckSidePoint { get; init; } = true;
    public float SidePointSpeedLimit { get; init; } = 5 / 3.6f;
    public float SidePointDistance { get; init; } = 3.5f;
    public float DefaultAchieveDistance { get; init; } = 1;

    /// <summary>Seconds after which the car gives up.</summary>
    public float DefaultDuration { get; init; } = 5;
}

public struct TrafficCustomDestinationConfigReference
{
    public TrafficCustomDestinationConfig Config;
}
