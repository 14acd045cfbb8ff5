/*
 * Holds one set of traffic settings, with defaults taken from the game's own values. Callers
 * change single properties with an initialiser or "with", and TrafficWorld then calls AddTo before
 * it creates the systems. Avoidance also determines DriversAreAlike, which decides both the
 * systems that are created and the components that the car template keeps.
 */
using Streethaul.Content;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>
/// The settings of the game's traffic, as far as cars without bodies need them. Tests and reports change only those that matter to them.
/// </summary>
sealed record TestTrafficValues
{
    /// <summary>
    /// Has to stay above the fields that use it: static initialisers run from top to bottom, so
    /// further down it would still be null when the blobs are created.
    /// </summary>
    static readonly TrafficSettings cars = new() { TrafficSettingsConfig = TrafficValues.Cars };
    public static readonly TrafficCommonSettingsConfigBlob UsualCommon = TrafficCommonSettingsAuthoring.CreateBlobStatic(cars);
    public static readonly TrafficSettingsConfigBlob UsualDriving = TrafficSettingsAuthoring.CreateBlobStatic(cars);
    public static readonly TrafficGeneralSettingsData UsualGeneral = TrafficGeneralSettingsRuntimeAuthoring.CreateBlobConfigStatic(new());

    /// <summary>The settings on the map's streets.</summary>
    public static TestTrafficValues OfDrive =>
        new() { Obstacle = TrafficValues.ObstaclesInCrowdedStreets, Destination = TrafficValues.NavigationAmongTrucks };

    public TrafficDestinationConfig Destination { get; init; } = TrafficValues.Navigation;

    /// <summary>
    /// Cars without bodies cannot be hit by casts, so obstacles are only calculated and raycasts
    /// are off. WheeledStreets.ValuesAt builds on this value and replaces just the entity type and
    /// the physics simulation.
    /// </summary>
    public TrafficCommonSettingsConfigBlob Common { get; init; } = UsualCommon with
    {
        EntityType = EntityType.PureEntityNoPhysics,
        DetectObstacleMode = DetectObstacleMode.CalculateOnly,
        DetectNpcMode = DetectNpcMode.Disabled,
        HasRaycast = false,
    };

    public CurveData Rotation { get; init; } = TrafficRotationCurveAuthoring.CreateBlobStatic(cars);
    public TrafficObstacleConfig Obstacle { get; init; } = TrafficValues.Obstacles;
    public TrafficSettingsConfigBlob Driving { get; init; } = UsualDriving;
    /// <summary>
    /// Goes into the collision settings in AddTo and also decides DriversAreAlike, so changing it
    /// changes which input systems run.
    /// </summary>
    public AvoidanceType Avoidance { get; init; } = TrafficValues.Collisions.AvoidanceType;

    /// <summary>The kinds of drivers, as in the game. If there are none, all drive like <see cref="TestCar.Driver"/>.</summary>
    public TrafficBehaviorConfigContainer? Drivers { get; init; }

    /// <summary>
    /// Scenes in which cars drive round what their casts hit need such drivers. All others would stop as long as they see it.
    /// </summary>
    public bool DriversAreAlike => Avoidance == AvoidanceType.Advanced;
    public TrafficParkingConfig Parking { get; init; } = TrafficValues.Parking;
    public TrafficGeneralSettingsData General { get; init; } = UsualGeneral;

    /// <summary>
    /// Puts all settings on one new entity. Those created with a bare new() have the defaults of
    /// their type and cannot be changed through this record.
    /// </summary>
    public void AddTo(EntityManager entities)
    {
        var settings = entities.Create();
        entities.Add(settings, new TrafficDestinationConfigReference { Config = Destination });
        entities.Add(settings, new TrafficCommonSettingsConfigBlobReference { Reference = Common });
        // Taken from Common rather than set separately, so that the two entity types cannot
        // differ.
        entities.Add(settings, new TrafficRuntimeConfig { EntityType = Common.EntityType });
        entities.Add(settings, new RotationCurveReference { Curve = Rotation });
        entities.Add(settings, new TrafficObstacleConfigReference { Config = Obstacle });
        entities.Add(settings, new TrafficSettingsConfigBlobReference { Reference = Driving });
        entities.Add(settings, new TrafficGeneralSettingsReference { Config = General });
        entities.Add(settings, new TrafficApproachConfigReference { Config = new() });
        entities.Add(settings, new TrafficChangeLaneConfigReference { Config = TrafficValues.LaneChanges });
        entities.Add(settings, new TrafficCollisionConfigReference { Config = new() { AvoidanceType = Avoidance } });
        entities.Add(settings, new TrafficAvoidanceConfigReference { Config = new() });
        entities.Add(settings, new TrafficCustomDestinationConfigReference { Config = new() });
        entities.Add(settings, new TrafficParkingConfigReference { Config = Parking });
        entities.Add(settings, new TrafficSpawnerConfigBlobReference { Reference = new() });
        entities.Add(settings, new TrafficAntistuckConfigReference { Config = TrafficValues.Stuck });
        entities.Add(settings, new TrafficRoadConfigReference { Config = new() });
        // Without kinds of drivers the reference is missing altogether. TrafficWorld adds
        // TrafficBehaviorInitTag to its template under the same condition, so the tag and these
        // settings appear together.
        if (Drivers is not null)
            entities.Add(settings, new TrafficBehaviorConfigReference { Config = TrafficBehaviorConfigAuthoringBaker.Create(Drivers) });
    }
}
