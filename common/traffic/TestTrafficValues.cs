using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>The settings of the drive's traffic, as far as cars without bodies need them.</summary>
sealed record TestTrafficValues
{
    // The settings of a scene whose author has changed nothing.
    static readonly TrafficSettings usual = new() { TrafficSettingsConfig = new() };
    public static readonly TrafficCommonSettingsConfigBlob UsualCommon = TrafficCommonSettingsAuthoring.CreateBlobStatic(usual);
    public static readonly TrafficSettingsConfigBlob UsualDriving = TrafficSettingsAuthoring.CreateBlobStatic(usual);
    public static readonly TrafficGeneralSettingsData UsualGeneral = TrafficGeneralSettingsRuntimeAuthoring.CreateBlobConfigStatic(new());

    public TrafficDestinationConfig Destination { get; init; } = new()
    {
        OutOfPathMethod = OutOfPathResolveMethod.SwitchNode,
        MinDistanceToOutOfPath = 2,
        MaxDistanceToOutOfPath = 7,
        MaxDistanceFromPreviousLightSQ = 0.1f * 0.1f,
        RandomLateralOffset = 0.2f,
    };

    public TrafficCommonSettingsConfigBlob Common { get; init; } = UsualCommon with
    {
        EntityType = EntityType.PureEntityNoPhysics,
        DetectObstacleMode = DetectObstacleMode.CalculateOnly,
        DetectNpcMode = DetectNpcMode.Disabled,
        HasRaycast = false,
        DefaultLaneSpeed = 50 / 3.6f,
        SimplePhysicsType = SimplePhysicsSimulationType.FollowTarget,
    };

    public CurveData Rotation { get; init; } = TrafficRotationCurveAuthoring.CreateBlobStatic(usual) with { RotationSpeed = 10 };
    public TrafficObstacleConfig Obstacle { get; init; } = new()
    {
        SelectOtherPathDuringJam = true,
        StopDistanceBeforeIntersection = 7.5f,
        StopDistanceForSameTargetNodeSq = 10 * 10,
    };
    public TrafficSettingsConfigBlob Driving { get; init; } = UsualDriving with { MaxSpeed = 50, MaxSteerAngle = 50 };
    public AvoidanceType Avoidance { get; init; } = AvoidanceType.Simple;

    /// <summary>The kinds of drivers, as in the game. If there are none, all drive like <see cref="TestCar.Driver"/>.</summary>
    public TrafficBehaviorConfigContainer? Drivers { get; init; }

    /// <summary>
    /// Scenes in which cars drive round what their casts hit need such drivers. All others would stop as long as they see it.
    /// </summary>
    public bool DriversAreAlike => Avoidance == AvoidanceType.Advanced;
    public TrafficParkingConfig Parking { get; init; } = new();
    public TrafficGeneralSettingsData General { get; init; } = UsualGeneral;

    public void AddTo(EntityManager entities)
    {
        var settings = entities.Create();
        entities.Add(settings, new TrafficDestinationConfigReference { Config = Destination });
        entities.Add(settings, new TrafficCommonSettingsConfigBlobReference { Reference = Common });
        entities.Add(settings, new TrafficRuntimeConfig { EntityType = Common.EntityType });
        entities.Add(settings, new RotationCurveReference { Curve = Rotation });
        entities.Add(settings, new TrafficObstacleConfigReference { Config = Obstacle });
        entities.Add(settings, new TrafficSettingsConfigBlobReference { Reference = Driving });
        entities.Add(settings, new TrafficGeneralSettingsReference { Config = General });
        entities.Add(settings, new TrafficApproachConfigReference { Config = new() });
        entities.Add(settings, new TrafficChangeLaneConfigReference { Config = new() });
        entities.Add(settings, new TrafficCollisionConfigReference { Config = new() { AvoidanceType = Avoidance } });
        entities.Add(settings, new TrafficAvoidanceConfigReference { Config = new() });
        entities.Add(settings, new TrafficCustomDestinationConfigReference { Config = new() });
        entities.Add(settings, new TrafficParkingConfigReference { Config = Parking });
        entities.Add(settings, new TrafficSpawnerConfigBlobReference { Reference = new() });
        entities.Add(settings, new TrafficAntistuckConfigReference { Config = new() { ObstacleStuckTime = 7 } });
        entities.Add(settings, new TrafficRoadConfigReference { Config = new() });
        if (Drivers is not null)
            entities.Add(settings, new TrafficBehaviorConfigReference { Config = TrafficBehaviorConfigAuthoringBaker.Create(Drivers) });
    }
}
