namespace Streethaul.Sim.Traffic;

/// <summary>
/// The type of a city's traffic cars, and how they drive. Speeds in kilometres per hour, accelerations in metres per second squared, angles
/// in degrees.
/// </summary>
public sealed class TrafficCarSettingsConfig : AssetRecord
{
    /// <summary>Tells which simulation the city runs. Set by <see cref="TrafficSettings"/>.</summary>
    public GeneralSettingDataCore? GeneralSettingData { get; set; }

    bool KelvoSimulation => GeneralSettingData?.KelvoSimulation ?? true;

    /// <summary>The city's setting doesn't count where scene objects have the physics bodies.</summary>
    bool CityKeepsBodies => GeneralSettingData is { KelvoSimulation: true, CullPhysics: false };

    /// <summary>The cars' type in the current simulation. Setting it has no effect where scene objects have the physics bodies.</summary>
    public EntityType EntityType { get => KelvoSimulation ? field : SceneEntityType; set; } = EntityType.PureEntitySimplePhysics;

    /// <summary>The cars' type in the simulation in which scene objects have the physics bodies.</summary>
    public EntityType SceneEntityType { get; set; } = EntityType.HybridEntityScenePhysics;

    public DetectObstacleMode DetectObstacleMode { get; set; } = DetectObstacleMode.Hybrid;
    public DetectNpcMode DetectNpcMode { get; set; } = DetectNpcMode.Calculate;
    public SimplePhysicsSimulationType SimplePhysics { get; set; } = SimplePhysicsSimulationType.CarInput;

    /// <summary>Whether cars of this type would still detect each other. Casts only hit cars with a physics body.</summary>
    public bool EntityTypeVariableValidation(EntityType entityType) =>
        entityType != EntityType.PureEntityNoPhysics || DetectObstacleMode != DetectObstacleMode.RaycastOnly;

    /// <summary>Whether cars would still detect each other if distant ones had no physics body.</summary>
    public bool CullPhysicsVariableValidation(bool cullPhysics) => !cullPhysics || DetectObstacleMode != DetectObstacleMode.RaycastOnly;

    /// <summary>The speed limit of lanes without one.</summary>
    public float DefaultLaneSpeed { get; set; } = 60;

    public float MaxCarSpeed { get; set; } = 60;

    /// <summary>
    /// Below this speed, a car steers as far as it can if its target is more than
    /// <see cref="MaxSteerDirectionAngle"/> to one side; 0 for any speed.
    /// </summary>
    public float MaxSpeedSteerDirectionAngle { get; set; } = 40;

    public float Acceleration { get; set; } = 5;
    public float BackwardAcceleration { get; set; } = 2.5f;
    public float BrakePower { get; set; } = 80;

    /// <summary>Throttle against the direction of travel with which a car that is too fast brakes, from 0 to 1.</summary>
    public float BrakingRate { get; set; } = 0.9f;

    public float MaxSteerAngle { get; set; } = 35;
    public float MaxSteerDirectionAngle { get; set; } = 20;

    public bool UseSteeringDamping { get; set; }
    public float SteeringDamping { get; set; } = 0.1f;

    /// <summary>Whether cars steer less at high speed. Only for cars with simulated wheels.</summary>
    public bool LimitSteeringPower { get => field && CustomPhysicsEntity; set; } = true;

    /// <summary>Share of the steering angle, by speed.</summary>
    public Curve SteeringPowerCurve { get; set; } = new(new(0, 1), new(30, 1), new(50, 0.6f), new(120, 0.2f));
    public int HealthCount { get; set; } = 12;

    /// <summary>Whether distant cars have no active physics body. None is culled in a city that culls no bodies at all.</summary>
    public bool CullPhysics { get => field && CullingAvailable && CullingSupport && !CityKeepsBodies; set; } = true;

    /// <summary>Whether cars turn smoothly towards their waypoint.</summary>
    public bool HasRotationLerp { get => field && RotationLerpSupport; set; } = true;
    public float RotationSpeed { get; set; } = 3.2f;

    /// <summary>Factor of the rotation speed, by the ratio of the car's speed to its top speed.</summary>
    public Curve RotationSpeedCurve { get; set; } = new(new CurveKey(0, 1));

    /// <summary>Whether the wheels of distant cars stand still.</summary>
    public bool CullWheels { get; set; } = true;
    public bool HasNavObstacle { get; set; }

    /// <summary>Whether the casts of all wheels are done together in each step.</summary>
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

    /// <summary>If cars are found only by casts, all of them need their physics bodies.</summary>
    public bool CullingSupport => DetectObstacleMode != DetectObstacleMode.RaycastOnly;
    public bool CullWheelSupported => !CustomPhysicsEntity;

    public event Action OnTrafficSettingsChanged = static () => { };
    public event Action OnRotationSettingsChanged = static () => { };

    public void SettingsUpdated() => OnTrafficSettingsChanged();
    public void RotationSettingsUpdated() => OnRotationSettingsChanged();
}
