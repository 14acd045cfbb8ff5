/*
 * Turns the city's settings into components for the running simulation. In the first four classes,
 * CreateConfigBlob builds a settings object through a public static method, and CreateConfig wraps
 * that object in a component. Because those methods are static, a baker can build the same objects
 * from a TrafficSettings alone. The last class instead adds its component directly to the entity
 * it is given, after comparing the car type with the city's physics. The linked settings have to
 * be set before any of this runs.
 */
namespace Streethaul.Sim.Traffic;

// The first three components create their settings again while the city runs. Before that, TrafficSettings bakes these settings.

public sealed class TrafficCommonSettingsAuthoring
    : RuntimeConfigUpdater<TrafficCommonSettingsConfigBlobReference, TrafficCommonSettingsConfigBlob>
{
    public TrafficSettings trafficSettings = null!;

    public static TrafficCommonSettingsConfigBlob CreateBlobStatic(TrafficSettings trafficSettings)
    {
        // Read through the property and not the field, so that the record knows the city's
        // simulation before CullPhysics, PhysicsSimulation and CullWheelSupported are worked out
        // from it.
        var settings = trafficSettings.TrafficSettingsConfig!;
        // HasRaycast is false only if neither cars nor pedestrians are found by casts:
        // CalculateOnly with Calculate gives false, CalculateOnly with Raycast gives true, and
        // Hybrid gives true whatever the pedestrian mode is. Both speeds are in metres per second
        // here: a lane speed of 60 km/h arrives as about 16.7, and a steering threshold of 40 km/h
        // as about 11.1.
        return new TrafficCommonSettingsConfigBlob
        {
            EntityType = trafficSettings.EntityType,
            DetectObstacleMode = settings.DetectObstacleMode,
            DetectNpcMode = settings.DetectNpcMode,
            HasRaycast = settings.DetectObstacleMode != DetectObstacleMode.CalculateOnly || settings.DetectNpcMode == DetectNpcMode.Raycast,
            CullWheelSupported = settings.CullWheelSupported,
            CullWheels = settings.CullWheels,
            DefaultLaneSpeed = settings.DefaultLaneSpeedMs,
            MaxSpeedSteerDirectionAngle = settings.MaxSpeedSteerDirectionAngle / 3.6f,
            CullPhysics = settings.CullPhysics,
            PhysicsSimulation = settings.PhysicsSimulation,
            SimplePhysicsType = settings.SimplePhysics,
        };
    }

    public override TrafficCommonSettingsConfigBlobReference CreateConfig(TrafficCommonSettingsConfigBlob blobRef) =>
        new() { Reference = blobRef };

    protected override TrafficCommonSettingsConfigBlob CreateConfigBlob() => CreateBlobStatic(trafficSettings);
    /// <summary>
    /// Left empty because the baker of TrafficSettings already creates this component; baking it
    /// here too would make a second one.
    /// </summary>
    protected internal override void Bake(EntityManager entities) { }
}

public sealed class TrafficSettingsAuthoring : RuntimeConfigUpdater<TrafficSettingsConfigBlobReference, TrafficSettingsConfigBlob>
{
    const int CurveIntervals = 200;

    public TrafficSettings trafficSettings = null!;

    public static TrafficSettingsConfigBlob CreateBlobStatic(TrafficSettings trafficSettings)
    {
        var settings = trafficSettings.TrafficSettingsConfig!;
        // LimitSteeringPower and HasRotationLerp can be false although they were set to true: the
        // first needs a car type with simulated wheels, the second a type without them or culled
        // physics bodies.
        return new TrafficSettingsConfigBlob
        {
            MaxSpeed = settings.MaxCarSpeed,
            Acceleration = settings.Acceleration,
            BackwardAcceleration = settings.BackwardAcceleration,
            BrakePower = settings.BrakePower,
            BrakingRate = settings.BrakingRate,
            MaxSteerAngle = settings.MaxSteerAngle,
            MaxSteerDirectionAngle = settings.MaxSteerDirectionAngle,
            UseSteeringDamping = settings.UseSteeringDamping,
            LimitSteeringPower = settings.LimitSteeringPower,
            SteeringDamping = settings.SteeringDamping,
            HasRotationLerp = settings.HasRotationLerp,
            HealthCount = settings.HealthCount,
            HasNavMeshObstacle = settings.HasNavObstacle,
            SteeringPowerCurve = AnimationCurveBlob.Build(ToMetresASecond(settings.SteeringPowerCurve), CurveIntervals),
        };
    }

    /// <summary>
    /// Only the keys' times are speeds, so only they are divided; the share of steering stays. The
    /// key (50, 0.6) becomes about (13.9, 0.6). The result is a new curve, so the record keeps its
    /// own in kilometres per hour.
    /// </summary>
    static Curve ToMetresASecond(Curve curve) => new([.. curve.Keys.Select(static key => key with { Time = key.Time / 3.6f })]);

    public override TrafficSettingsConfigBlobReference CreateConfig(TrafficSettingsConfigBlob blobRef) => new() { Reference = blobRef };
    protected override TrafficSettingsConfigBlob CreateConfigBlob() => CreateBlobStatic(trafficSettings);
    protected internal override void Bake(EntityManager entities) { }
}

public sealed class TrafficRotationCurveAuthoring : RuntimeConfigUpdater<RotationCurveReference, CurveData>
{
    const int STEP_COUNT = 200;

    public TrafficSettings trafficSettings = null!;

    public static CurveData CreateBlobStatic(TrafficSettings trafficSettings)
    {
        var settings = trafficSettings.TrafficSettingsConfig!;
        // The curve goes in unconverted, unlike the one for steering power, because its keys are
        // ratios of speed to top speed and have no unit.
        return new CurveData
        {
            RotationSpeed = settings.RotationSpeed,
            Values = BlobCurveUtils.GenerateCurveArray(settings.RotationSpeedCurve, STEP_COUNT),
        };
    }

    public override RotationCurveReference CreateConfig(CurveData blobRef) => new() { Curve = blobRef };
    protected override CurveData CreateConfigBlob() => CreateBlobStatic(trafficSettings);
    protected internal override void Bake(EntityManager entities) { }
}

public sealed class TrafficGeneralSettingsRuntimeAuthoring
    : RuntimeConfigUpdater<TrafficGeneralSettingsReference, TrafficGeneralSettingsData>
{
    public CitySettingsInitializerBase settingsInitializer = null!;

    /// <summary>
    /// These switches are not created again while the city runs, unlike the settings of the three
    /// classes above.
    /// </summary>
    protected override bool Updatable => false;

    public static TrafficGeneralSettingsData CreateBlobConfigStatic(GeneralSettingDataSimulation settings) => new()
    {
        EntityBakingType = settings.TrafficBakingType,
        HasTraffic = settings.HasTraffic,
        ChangeLaneSupport = settings.ChangeLaneSupport,
        ParkingSupport = settings.TrafficParkingSupport,
        AntiStuckSupport = settings.AntiStuckSupport,
        AvoidanceSupport = settings.AvoidanceSupport,
        RailSupport = settings.RailMovementSupport,
        CarVisualDamageSystemSupport = settings.CarVisualDamageSystemSupport,
        WheelSystemSupport = settings.WheelSystemSupport,
        VehicleLightSupport = settings.VehicleLightSupport,
    };

    public override TrafficGeneralSettingsReference CreateConfig(TrafficGeneralSettingsData blobRef) => new() { Config = blobRef };
    /// <summary>
    /// Needs an initializer that has simulation settings; with null, reading the first switch would
    /// throw.
    /// </summary>
    protected override TrafficGeneralSettingsData CreateConfigBlob() =>
        CreateBlobConfigStatic(settingsInitializer.GetSettings<GeneralSettingDataSimulation>()!);
    protected internal override void Bake(EntityManager entities) { }
}

/// <summary>Tells the running systems which type of cars they move.</summary>
public sealed class TrafficRuntimeSettingsAuthoring : RuntimeEntityConfig
{
    public CitySettingsInitializerBase citySettingsInitializer = null!;
    public TrafficSettings trafficSettings = null!;

    protected override void ConvertInternal(Entity entity, EntityManager dstManager)
    {
        var type = trafficSettings.EntityType;
        // The enum needs its namespace here: the plain name would mean the traffic enum, which has
        // no None.
        var hasPhysics = citySettingsInitializer.GetSettings<GeneralSettingDataCore>()!.SimulationType != Sim.PhysicsSimulationType.None;
        // Only PureEntitySimplePhysics is replaced in a city without physics. For example,
        // HybridEntitySimplePhysics passes through unchanged. The replacement stays in the local
        // variable, so the car record keeps the type that was chosen there.
        if (!hasPhysics && type == EntityType.PureEntitySimplePhysics)
        {
            Log.Info(
                $"TrafficRuntimeSettingsAuthoring. Traffic entity type '{type}' is reset to '{EntityType.PureEntityNoPhysics}', make sure have you physics enabled in the General Settings or set 'PureEntityNoPhysics' in the Traffic settings to hide this message.");
            type = EntityType.PureEntityNoPhysics;
        }
        dstManager.Add(entity, new TrafficRuntimeConfig { EntityType = type });
    }

    protected internal override void Bake(EntityManager entities) { }
}
