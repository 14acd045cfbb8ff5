namespace Streethaul.Sim.Traffic;

/// <summary>Settings that are the same for all traffic cars. Speeds in metres per second.</summary>
public sealed record TrafficCommonSettingsConfigBlob
{
    public required EntityType EntityType { get; init; }
    public required DetectObstacleMode DetectObstacleMode { get; init; }
    public required DetectNpcMode DetectNpcMode { get; init; }
    public required bool HasRaycast { get; init; }
    public required bool CullWheelSupported { get; init; }
    public required bool CullWheels { get; init; }
    public required float DefaultLaneSpeed { get; init; }

    /// <summary>
    /// In metres per second. Slower cars steer as far as they can if their target is more than MaxSteerDirectionAngle to one side. With 0,
    /// all do.
    /// </summary>
    public required float MaxSpeedSteerDirectionAngle { get; init; }

    /// <summary>Whether distant cars have no active physics body.</summary>
    public required bool CullPhysics { get; init; }
    public required PhysicsSimulationType PhysicsSimulation { get; init; }
    public required SimplePhysicsSimulationType SimplePhysicsType { get; init; }
}

public struct TrafficCommonSettingsConfigBlobReference
{
    public TrafficCommonSettingsConfigBlob Reference;
}

/// <summary>
/// How traffic cars drive, unless their model has its own values. Accelerations in metres per second squared, angles in degrees.
/// </summary>
public sealed record TrafficSettingsConfigBlob
{
    /// <summary>Kilometres per hour.</summary>
    public required float MaxSpeed { get; init; }

    public required float Acceleration { get; init; }
    public required float BackwardAcceleration { get; init; }
    public required float BrakePower { get; init; }

    /// <summary>How strongly a car brakes that is too fast, from 0 to 1.</summary>
    public required float BrakingRate { get; init; }

    public required float MaxSteerAngle { get; init; }
    public required float MaxSteerDirectionAngle { get; init; }

    public required bool UseSteeringDamping { get; init; }
    public required bool LimitSteeringPower { get; init; }
    public required float SteeringDamping { get; init; }
    public required bool HasRotationLerp { get; init; }
    public required int HealthCount { get; init; }
    public required bool HasNavMeshObstacle { get; init; }

    /// <summary>Share of the steering angle that a driver uses, by speed in metres per second.</summary>
    public required AnimationCurveBlob SteeringPowerCurve { get; init; }
}

public struct TrafficSettingsConfigBlobReference
{
    public TrafficSettingsConfigBlob Reference;
}

/// <summary>How fast a car turns towards its waypoint, by the ratio of its speed to its top speed.</summary>
public sealed record CurveData
{
    public required float RotationSpeed { get; init; }
    public required float[] Values { get; init; }
}

public struct RotationCurveReference
{
    public CurveData Curve;
}

/// <summary>The type of the cars that the running systems move.</summary>
public struct TrafficRuntimeConfig
{
    public EntityType EntityType;
}

/// <summary>Which features of traffic are on.</summary>
public sealed record TrafficGeneralSettingsData
{
    public required EntityBakingType EntityBakingType { get; init; }
    public required bool HasTraffic { get; init; }
    public required bool ChangeLaneSupport { get; init; }
    public required bool ParkingSupport { get; init; }
    public required bool AntiStuckSupport { get; init; }
    public required bool AvoidanceSupport { get; init; }
    public required bool RailSupport { get; init; }
    public required bool CarVisualDamageSystemSupport { get; init; }
    public required bool WheelSystemSupport { get; init; }
    public required bool VehicleLightSupport { get; init; }
}

public struct TrafficGeneralSettingsReference
{
    public TrafficGeneralSettingsData Config;
}
