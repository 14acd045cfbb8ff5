namespace Streethaul.Sim.Pedestrians;

/// <summary>When a pedestrian has reached a node, and what follows.</summary>
public sealed record DestinationConfig
{
    /// <summary>Square metres.</summary>
    public float AchieveDistanceSQ { get; init; } = 1;

    /// <summary>Whether pedestrians turn back to the node they come from only if there is no other.</summary>
    public bool IgnorePreviousDst { get; init; } = true;

    /// <summary>Whether an event is raised for one frame when a pedestrian has reached a node.</summary>
    public bool InvokePostReachEvent { get; init; }
}

public struct DestinationConfigReference
{
    public DestinationConfig Config;
}

/// <summary>How pedestrians look out for cars at a crosswalk without lights.</summary>
public sealed record CrosswalkConfig
{
    /// <summary>Metres a second. Slower cars don't count as coming.</summary>
    public float MinSpeed { get; init; } = 25 / 3.6f;

    /// <summary>Pedestrians wait for cars that arrive within this many seconds.</summary>
    public float BrakingRate { get; init; } = 1;

    /// <summary>Metres from the kerb within which a pedestrian who has set out still stops if a car comes.</summary>
    public float DistanceFromCrosswalk { get; init; } = 2;
    public ActionState IdleAction { get; init; } = ActionState.WaitForGreenLight;

    /// <summary>
    /// If true, pedestrians don't set out while a car on the crosswalk can drive on or leaves no room to pass. Otherwise they would get
    /// stuck between such cars, and the cars would wait for them.
    /// </summary>
    public bool LetsCarsLeaveFirst { get; init; }

    /// <summary>Seconds after which people who come to the kerb let a vehicle pass that others keep waiting.</summary>
    public float PatienceOfDrivers { get; init; } = float.PositiveInfinity;
}

public struct CrosswalkConfigReference
{
    public CrosswalkConfig Config;
}

/// <summary>How pedestrians get free when they are pressed against a car.</summary>
public sealed record AntistuckConfig
{
    public bool AntistuckEnabled { get; init; } = true;

    /// <summary>A pedestrian first turns on the spot until the cosine of the angle to his escape direction is this high.</summary>
    public float TargetDirectionDot { get; init; } = 0.95f;

    /// <summary>The squared distance to the end of the escape at which it is reached, in square metres.</summary>
    public float AchieveDistanceSQ { get; init; } = 0.4f * 0.4f;

    /// <summary>How far the pedestrian moves away from the car, in metres.</summary>
    public float TargetPointOffset { get; init; } = 1.5f;
}

public struct AntistuckConfigReference
{
    public AntistuckConfig Config;
}

/// <summary>How pedestrians walk round a car that blocks them. Distances are in metres.</summary>
public sealed record ObstacleAvoidanceSettingsData
{
    public ObstacleAvoidanceMethod ObstacleAvoidanceMethod { get; init; } = ObstacleAvoidanceMethod.FindNeighbors;

    /// <summary>Degrees. If the car stands on a steeper slope, the pedestrian turns back.</summary>
    public float MaxSurfaceAngle { get; init; } = 5;
    public float ObstacleAvoidanceOffset { get; init; } = 1;
    public float AchieveDistanceSQ { get; init; } = 0.5f * 0.5f;
    public bool CheckTargetAvailability { get; init; }
    public int SearchNewTargetAttemptCount { get; init; } = 10;
}

public struct ObstacleAvoidanceSettingsReference
{
    public ObstacleAvoidanceSettingsData SettingsReference;
}

/// <summary>How pedestrians sit down on benches and get up. Times are in seconds, distances in metres.</summary>
public sealed record BenchConfig
{
    public float MinIdleTime { get; init; } = 15;
    public float MaxIdleTime { get; init; } = 20;
    public float EntryDistance { get; init; } = 0.2f;
    public float ExitIdleDuration { get; init; } = 0.4f;
    public float SittingMovementSpeed { get; init; } = 1;
    public float SittingRotationSpeed { get; init; } = 2;
    public float SitPointDistanceSQ { get; init; } = 0.15f * 0.15f;
}

public struct BenchConfigReference
{
    public BenchConfig Config;
}
