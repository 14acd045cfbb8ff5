namespace Streethaul.Sim.Traffic;

/// <summary>How cars approach a parking place or a stop, and how long they stay. Distances in metres, angles in degrees.</summary>
public sealed record TrafficParkingConfig
{
    public ParkingIdleType ParkingIdleType { get; init; } = ParkingIdleType.WaitForPedestrian;

    /// <summary>Measures the distance only along the place's direction, so that a car beside the place has arrived too.</summary>
    public bool CalculateDistanceAlongForward { get; init; } = true;

    /// <summary>On the last metres, cars steer in the place's direction instead of towards its middle.</summary>
    public bool AlignToNodeRotation { get; init; } = true;
    public float AlignmentDistanceThreshold { get; init; } = 6;
    public float CorrectionStrength { get; init; } = 0.7f;
    public float CustomSteeringAngle { get; init; } = 5;

    /// <summary>Shortest and longest stay, in seconds.</summary>
    public Vector2 IdleDuration { get; init; } = new(10, 15);

    /// <summary>Cars are slid exactly onto the place at the end. See <see cref="TrafficAlignmentAtNodeSystem"/>.</summary>
    public bool AligmentAtNode { get; init; } = true;
    public float RotationSpeed { get; init; } = 3;
    public float CompleteAngle { get; init; } = 2;
    public bool PrecisePosition { get; init; } = true;
    public float MovementSpeed { get; init; } = 1;
    public float AchieveDistanceSQ { get; init; } = 0.2f * 0.2f;
    public float DefaultAchieveDistance { get; init; } = 0.7f;
}

public struct TrafficParkingConfigReference
{
    public TrafficParkingConfig Config;
}

public enum ParkingIdleType
{
    /// <summary>The driver gets out. The car stays until a pedestrian drives it away.</summary>
    WaitForPedestrian = 0,

    /// <summary>The car drives on after <see cref="TrafficParkingConfig.IdleDuration"/>.</summary>
    TempIdleAndStart = 1,
}
