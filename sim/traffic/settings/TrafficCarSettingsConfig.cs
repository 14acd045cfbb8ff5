namespace Streethaul.Sim.Traffic;

/// <summary>What traffic cars are and how they drive, for a whole city.</summary>
public sealed class TrafficCarSettingsConfig : AssetRecord
{
    /// <summary>Says which simulation the city runs. Handed in by <see cref="TrafficSettings"/>.</summary>
    public GeneralSettingDataCore? GeneralSettingData { get; set; }

    bool KelvoSimulation => GeneralSettingData?.KelvoSimulation ?? true;

    /// <summary>The cars' type in the simulation that runs. Setting it chooses the one of the pure-entity simulation.</summary>
    public EntityType EntityType { get => KelvoSimulation ? field : SceneEntityType; set; } = EntityType.PureEntitySimplePhysics;

    /// <summary>The cars' type where scene objects carry the bodies.</summary>
    public EntityType SceneEntityType { get; set; } = EntityType.HybridEntityScenePhysics;

    public DetectObstacleMode DetectObstacleMode { get; set; } = DetectObstacleMode.Hybrid;
    public DetectNpcMode DetectNpcMode { get; set; } = DetectNpcMode.Calculate;
    public SimplePhysicsSimulationType SimplePhysics { get; set; } = SimplePhysicsSimulationType.CarInput;

    // Kilometres an hour.
    public float DefaultLaneSpeed { get; set; } = 60;
    public float MaxCarSpeed { get; set; } = 60;

    /// <summary>
    /// Below this speed cars that look more than <see cref="MaxSteerDirectionAngle"/> past
    /// their target steer as far as they can; 0 for any speed.
    /// </summary>
    public float MaxSpeedSteerDirectionAngle { get; set; } = 40;

    // Metres a second, each second.
    public float Acceleration { get; set; } = 5;
    public float BackwardAcceleration { get; set; } = 2.5f;
    public float BrakePower { get; set; } = 80;

    /// <summary>Throttle against the motion of a car that is too fast, from 0 to 1.</summary>
    public float BrakingRate { get; set; } = 0.9f;

    // Degrees.
    public float MaxSteerAngle { get; set; } = 35;
    public float MaxSteerDirectionAngle { get; set; } = 20;

    public bool UseSteeringDamping { get; set; }
    public float SteeringDamping { get; set; } = 0.1f;

    /// <summary>Steer less at speed. Only cars on real wheels do.</summary>
    public bool LimitSteeringPower { get => field && CustomPhysicsEntity; set; } = true;

    /// <summary>Share of the steering, by speed in kilometres an hour.</summary>
    public Curve SteeringPowerCurve { get; set; } = new(new(0, 1), new(30, 1), new(50, 0.6f), new(120, 0.2f));
    public int HealthCount { get; set; } = 12;

    /// <summary>Far cars have no body in the physics.</summary>
    public bool CullPhysics { get => field && CullingAvailable && CullingSupport; set; } = true;

    /// <summary>Turn smoothly towards the heading.</summary>
    public bool HasRotationLerp { get => field && RotationLerpSupport; set; } = true;
    public float RotationSpeed { get; set; } = 3.2f;

    /// <summary>Factor of the rotation speed, by the car's share of its top speed.</summary>
    public Curve RotationSpeedCurve { get; set; } = new(new CurveKey(0, 1));

    /// <summary>Far cars don't turn their wheels.</summary>
    public bool CullWheels { get; set; } = true;
    public bool HasNavObstacle { get; set; }

    /// <summary>Cast the rays of all wheels of a step together.</summary>
    public bool JobSystem { get; set; } = true;

    public float DefaultLaneSpeedMs => DefaultLaneSpeed / 3.6f;

    public bool CustomPhysicsEntity => EntityType.IsCustomPhysics();
    public bool SimplePhysicsEntity => EntityType.IsSimplePhysics();
    public bool NoPhysicsEntity => EntityType.IsNoPhysics();
    public bool HybridEntity => EntityType.IsHybrid();
    public bool SceneEntity => EntityType.IsScene();
    public PhysicsSimulationType PhysicsSimulation => EntityType.Simulation();

    public bool RotationLerpSupport => !CustomPhysicsEntity || CullPhysics;
    public bool CullingAvailable => !NoPhysicsEntity;

    /// <summary>A body that only casts can find must stay where it is.</summary>
    public bool CullingSupport => DetectObstacleMode != DetectObstacleMode.RaycastOnly;
    public bool CullWheelSupported => !CustomPhysicsEntity;

    public event Action OnTrafficSettingsChanged = static () => { };
    public event Action OnRotationSettingsChanged = static () => { };

    public void SettingsUpdated() => OnTrafficSettingsChanged();
    public void RotationSettingsUpdated() => OnRotationSettingsChanged();
}
