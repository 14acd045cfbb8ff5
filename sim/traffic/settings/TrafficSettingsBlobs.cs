namespace Streethaul.Sim.Traffic;

/// <summary>Settings that are the same for all traffic cars. Speeds in metres per second.</summary>
public sealed record TrafficCommonSettingsConfigBlob
{
    public EntityType EntityType { get; init; } = EntityType.PureEntitySimplePhysics;
    public DetectObstacleMode DetectObstacleMode { get; init; } = DetectObstacleMode.Hybrid;
    public DetectNpcMode DetectNpcMode { get; init; } = DetectNpcMode.Calculate;
    public bool HasRaycast { get; init; } = true;
    public bool CullWheelSupported { get; init; } = true;
    public bool CullWheels { get; init; } = true;
    public float DefaultLaneSpeed { get; init; } = 60 / 3.6f;

    /// <summary>
    /// Below this speed, a car steers as far as it can if its target is more than MaxSteerDirectionAngle to one side; 0 for any speed.
    /// </summary>
    public float MaxSpeedSteerDirectionAngle { get; init; } = 40 / 3.6f;

    /// <summary>Whether distant cars have no active physics body.</summary>
    public bool CullPhysics { get; init; } = true;
    public PhysicsSimulationType PhysicsSimulation { get; init; } = PhysicsSimulationType.Simple;
    public SimplePhysicsSimulationType SimplePhysicsType { get; init; } = SimplePhysicsSimulationType.CarInput;
}

public struct TrafficCommonSettingsConfigBlobReference
{
    public TrafficCommonSettingsConfigBlob Reference;
}

/// <summary>How traffic cars drive, unless their model has its own values.</summary>
public sealed record TrafficSettingsConfigBlob
{
    /// <summary>Kilometres per hour.</summary>
    public float MaxSpeed { get; init; } = 60;

    // Metres per second squared.
    public float Acceleration { get; init; } = 5;
    public float BackwardAcceleration { get; init; } = 2.5f;
    public float BrakePower { get; init; } = 80;

    /// <summary>Throttle against the direction of travel with which a car that is too fast brakes.</summary>
    public float BrakingRate { get; init; } = 0.9f;

    // Degrees.
    public float MaxSteerAngle { get; init; } = 35;
    public float MaxSteerDirectionAngle { get; init; } = 20;

    public bool UseSteeringDamping { get; init; }
    public bool LimitSteeringPower { get; init; }
    public float SteeringDamping { get; init; } = 0.1f;
    public bool HasRotationLerp { get; init; } = true;
    public int HealthCount { get; init; } = 12;
    public bool HasNavMeshObstacle { get; init; }

    /// <summary>Share of the steering angle that a driver uses, by speed in metres per second.</summary>
    public AnimationCurveBlob SteeringPowerCurve { get; init; } = AnimationCurveBlob.Build(
        new Curve(new(0, 1), new(30 / 3.6f, 1), new(50 / 3.6f, 0.6f), new(120 / 3.6f, 0.2f)), intervalCount: 200);
}

public struct TrafficSettingsConfigBlobReference
{
    public TrafficSettingsConfigBlob Reference;
}

/// <summary>How fast a car turns towards its waypoint, by the ratio of its speed to its top speed.</summary>
public sealed record CurveData
{
    public float RotationSpeed { get; init; } = 3.2f;
    public float[] Values { get; init; } = [1];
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
    public EntityBakingType EntityBakingType { get; init; }
    public bool HasTraffic { get; init; } = true;
    public bool ChangeLaneSupport { get; init; } = true;
    public bool ParkingSupport { get; init; } = true;
    public bool AntiStuckSupport { get; init; } = true;
    public bool AvoidanceSupport { get; init; } = true;
    public bool RailSupport { get; init; } = true;
    public bool CarVisualDamageSystemSupport { get; init; } = true;
    public bool WheelSystemSupport { get; init; } = true;
    public bool VehicleLightSupport { get; init; } = true;
}

public struct TrafficGeneralSettingsReference
{
    public TrafficGeneralSettingsData Config;
}
