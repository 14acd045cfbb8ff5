namespace Streethaul.Sim.Traffic;

/// <summary>How cars drive up to a parking place or a stop, and how long they stay. Distances in metres, angles in degrees.</summary>
public sealed record TrafficParkingConfig
{
    public ParkingIdleType ParkingIdleType { get; init; } = ParkingIdleType.WaitForPedestrian;

    /// <summary>Arrival counts along the place's direction only, so that a car beside it has arrived too.</summary>
    public bool CalculateDistanceAlongForward { get; init; } = true;

    /// <summary>On the last stretch cars steer in the place's direction instead of at its middle.</summary>
    public bool AlignToNodeRotation { get; init; } = true;
    public float AlignmentDistanceThreshold { get; init; } = 6;
    public float CorrectionStrength { get; init; } = 0.7f;
    public float CustomSteeringAngle { get; init; } = 5;

    /// <summary>The least and the most seconds.</summary>
    public Vector2 IdleDuration { get; init; } = new(10, 15);

    /// <summary>Cars end exactly on the place, moved by their own system.</summary>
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
    /// <summary>The driver gets out; the car stays until a pedestrian takes it.</summary>
    WaitForPedestrian = 0,

    /// <summary>The car drives on after <see cref="TrafficParkingConfig.IdleDuration"/>.</summary>
    TempIdleAndStart = 1,
}
