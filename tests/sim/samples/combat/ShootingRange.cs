/*
 * Builds the world in which bullets and car damage are tested. The constructor loads a scene
 * through Fill, which creates the ground, the shooter and the effects and bakes the traffic
 * entities, then adds the systems and at last initializes the gun. This order matters, since the
 * systems and the gun need what Fill has made. Tests then call Park, Shoot and Step and read the
 * results through Entities.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Tests.Sim;

/// <summary>Level ground with empty cars and one shooter.</summary>
sealed class ShootingRange : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    /// <summary>
    /// Fill sets the gun and the shooter while the scene loads, so both are there before the
    /// constructor goes on.
    /// </summary>
    BulletEntityFactory gun = null!;
    SceneObject shooter = null!;

    public ShootingRange(BulletCollisionType hits = BulletCollisionType.CalculateCollision)
    {
        host.Load("Range", Fill);
        CreateSystems(hits);
        gun.Initialize();
    }

    public Host Host => host;
    public EntityWorld World => DefaultWorldHolder.Of(host);
    public EntityManager Entities => World.Entities;

    /// <summary>
    /// Asks for a millisecond less than the given time, so Step(0.24f) passes 0.239 to the host.
    /// </summary>
    public void Step(float seconds) => host.StepFor(seconds - 1e-3f);

    /// <summary>Adds a car that is in view, with its handbrake on.</summary>
    public Entity Park(Vector3 place, string id = "Sedan0")
    {
        // The id is turned into a model index, and the template with that index is cloned. Single
        // throws when no template, or more than one, has it.
        var models = host.FindAll<VehicleDataHolder>(includeInactive: true).Single().VehicleDataCollection!;
        var model = models.GetCarModelIndexByID(id);
        var template = Entities.Query()
            .All<TrafficTemplateData>().ToArray()
            .Select(entry => Entities.Read<TrafficTemplateData>(entry))
            .Single(entry => entry.ModelIndex == model);
        var car = Entities.Instantiate(template.TemplateEntity);
        Entities.Write<LocalTransform>(car) = LocalTransform.At(place, Quaternion.Identity);
        // A car without a driver that holds its brake stays where the test has put it.
        Entities.SetEnabled<HasDriverTag>(car, false);
        Entities.Write<VehicleInputReader>(car) = VehicleInputReader.GetBrake();
        CullStateUtils.SetState(Entities, car, CullState.InViewOfCamera);
        return car;
    }

    /// <summary>Every car counts as an enemy, unless the shooter has taken a side.</summary>
    public void Shoot(Vector3 from, Vector3 direction) => gun.SpawnBullet(shooter, direction, from, (int)BulletType.Default, 1);

    /// <summary>Sets the shooter's side from now on.</summary>
    public void TakeSide(FactionType side) => shooter.GetOrAdd<Side>().FactionType = side;

    sealed class Side : SceneComponent, IFactionProvider
    {
        public FactionType FactionType { get; set; }
    }

    void Fill(Scene scene)
    {
        var ground = scene.Create("Ground");
        ground.Layer = Layers.Ground;
        // The box is 2 high and its centre is at -1, so the ground's surface is at y = 0.
        ground.Add<BoxCollider>(c =>
        {
            c.Center = new(0, -1, 0);
            c.Size = new(1000, 2, 1000);
        });
        shooter = scene.Create("Shooter");
        gun = shooter.Add<BulletEntityFactory>();
        scene.Create("Effects").Add<VFXFactory>(f =>
        {
            f.poolSize = 2;
            f.vfxTemplateData = CombatEffects.All;
        });

        // The traffic settings and the car presets both get this type, so that they describe the
        // same kind of car.
        const EntityType type = EntityType.PureEntityCustomPhysics;
        var authored = scene.Create("EntitySubScene");
        var settings = authored.Add<CitySettingsSimulationInitializer>(s =>
            s.Settings = new GeneralSettingData { TrafficBakingType = EntityBakingType.EditorSubscene });
        var traffic = CityAssembly.AddTraffic(authored, settings, new(Visible: 100, Farthest: 200, Cars: 1, CarsAtOnce: 1));
        traffic.trafficCarSettingsConfig!.EntityType = type;
        traffic.trafficCarSettingsConfig.CullPhysics = false;
        CityAssembly.AddCars(authored, traffic, EntityCars.Models(), EntityCars.Preset(type));
        TrafficConfigs.Add(authored, settings, traffic);
        DamagedCars.Author(authored);
        Bullets.Author(authored);
        // Both assemblies are handed to the baking, one for the traffic and one for the car
        // damage. The baked entities have to be copied into the world before the baking is
        // disposed at the end of the method.
        using var baking = new SceneBaking(typeof(TrafficSpawnerSystem).Assembly, typeof(CarHealthSystem).Assembly);
        baking.Bake(authored);
        Entities.CopyFrom(baking.Finish());
    }

    void CreateSystems(BulletCollisionType hits)
    {
        TrafficInitializer.InitCustomVehicleSystems(World);
        Create<PoolEntitySystem>();
        Create<BulletMovementSystem>();
        Create<BulletLifeTimeSystem>();
        // Just one of the two systems that look for hits is created, so a bullet can't be counted
        // by both. Every type other than Raycast gets the second one.
        if (hits == BulletCollisionType.Raycast)
            Create<BulletRaycastSystem>();
        else
            Create<TrafficBulletCollisionSystem>();
        Create<CarHealthSystem>();
        Create<CarImpulseExplodeSystem>();
        Create<TrafficExplodedInputSystem>();
        Create<TrafficPoolSystem>();
        // VFXFactory.Instance is the factory from the "Effects" object, so Fill must have run
        // before this.
        Create<CarVfxExplodeSystem>().Initialize(VFXFactory.Instance!);
        Create<WreckLookSystem>();
        Create<BulletHitReactionSystem>().Initialize(VFXFactory.Instance!);
        Create<CarAnimateHitReactionSystem>();
        Create<CarHitReactionIndexCleanerSystem>();
        Create<CarHitInitSystem>();
        Create<CarHitReactProviderSystem>().Initialize();
    }

    /// <summary>
    /// Returns the new system so that the caller can initialize it in the same statement.
    /// </summary>
    TSystem Create<TSystem>() where TSystem : EntitySystem =>
        World.CreateAndAddSystemManaged<TSystem>();

    public void Dispose() => host.Dispose();
}
