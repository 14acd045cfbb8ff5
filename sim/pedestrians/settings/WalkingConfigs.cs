namespace Streethaul.Sim.Pedestrians;

/// <summary>When somebody has reached a node, and what follows.</summary>
public sealed record DestinationConfig
{
    /// <summary>Square metres.</summary>
    public float AchieveDistanceSQ { get; init; } = 1;

    /// <summary>Don't turn back to the node that one comes from, while there is another way.</summary>
    public bool IgnorePreviousDst { get; init; } = true;

    /// <summary>Whoever has reached a node says so for a frame.</summary>
    public bool InvokePostReachEvent { get; init; }
}

public struct DestinationConfigReference
{
    public DestinationConfig Config;
}

/// <summary>How people look out for cars at a crossing without lights.</summary>
public sealed record CrosswalkConfig
{
    /// <summary>Metres a second. Nobody waits for a slower car.</summary>
    public float MinSpeed { get; init; } = 25 / 3.6f;
    public float BrakingRate { get; init; } = 1;

    /// <summary>Metres.</summary>
    public float DistanceFromCrosswalk { get; init; } = 2;
    public ActionState IdleAction { get; init; } = ActionState.WaitForGreenLight;

    /// <summary>
    /// Pedestrians don't set out while a car on the crossing can drive on or leaves no room to get past:
    /// they would get stuck between such cars, and then the cars would wait for them.
    /// </summary>
    public bool LetsCarsLeaveFirst { get; init; }
}

public struct CrosswalkConfigReference
{
    public CrosswalkConfig Config;
}

/// <summary>How people get free who push against something.</summary>
public sealed record AntistuckConfig
{
    public bool AntistuckEnabled { get; init; } = true;

    /// <summary>Cosine of the angle to the way out below which one still turns on the spot.</summary>
    public float TargetDirectionDot { get; init; } = 0.95f;

    /// <summary>Square metres.</summary>
    public float AchieveDistanceSQ { get; init; } = 0.4f * 0.4f;

    /// <summary>Metres.</summary>
    public float TargetPointOffset { get; init; } = 1.5f;
}

public struct AntistuckConfigReference
{
    public AntistuckConfig Config;
}

/// <summary>How people walk round a car that stands in their way. Distances in metres.</summary>
public sealed record ObstacleAvoidanceSettingsData
{
    public ObstacleAvoidanceMethod ObstacleAvoidanceMethod { get; init; } = ObstacleAvoidanceMethod.FindNeighbors;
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

/// <summary>How people sit down on benches and get up again. Times in seconds, distances in metres.</summary>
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
