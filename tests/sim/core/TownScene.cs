/*
 * Assembles a complete town step by step and brings it to a running state. Start seeds the host,
 * loads the scene and steps until the bootstrap is done. Author does the building: player and
 * ground first, then one authored object with the settings, car templates, people and roads, which
 * is baked into the default world, and finally a separate start object with initializers and
 * installer. The helpers return the components that later steps need, so the same settings objects
 * are shared between the baked side and the start-up side.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using CityTraffic = Streethaul.Content.TrafficValues;

namespace Streethaul.Tests.Sim;

/// <summary>A scene with cars and people on authored roads, put together as a game does it and started by its bootstrap.</summary>
sealed class TownScene
{
    public Host Host { get; } = new();
    public int Cars { get; init; } = 20;
    public int People { get; init; } = 40;

    /// <summary>In metres. Nobody lives further from the player.</summary>
    public float Reach { get; init; } = 300;

    /// <summary>
    /// Reaches the pedestrians as a setting, and for SimpleNavMesh it also turns cars into
    /// navigation obstacles.
    /// </summary>
    public ObstacleAvoidanceType Avoidance { get; init; } = ObstacleAvoidanceType.CrowdAvoidance;
    public NpcNavigationType Navigation { get; init; }
    public PedestrianCrowdAvoidanceBlob Crowd { get; init; } = new();

    /// <summary>Adds the roads, and settings of their own.</summary>
    public required Action<SceneObject> Roads { get; init; }

    /// <summary>What the town has besides cars and people who walk.</summary>
    public Action<GeneralSettingDataSimulation>? Features { get; init; }

    /// <summary>Drives the town's routes, and nowhere else. Its id is that of its template.</summary>
    public CarTemplatePair? LineVehicle { get; init; }

    public const string LineVehicleId = "line";
    public const int LineVehicleModel = 1;

    /// <summary>
    /// The world is static, so this is the default world of the moment and not one owned by this
    /// town.
    /// </summary>
    public static EntityManager Entities => DefaultWorldUtils.EntityManager;

    public Transform Player { get; private set; } = null!;

    /// <summary>
    /// Assigned at the end of Author, which Load has to run before the loop in Start reads the
    /// progress.
    /// </summary>
    SimulationBootstrap bootstrap = null!;

    public void Start(int seed)
    {
        Host.Random = new Random(seed);
        Host.Load("Town", Author);
        // At most 500 frames of 0.02, ten simulated seconds. Running out of frames raises no
        // error.
        for (int frame = 0; frame < 500 && bootstrap.Progress < 1; frame++) Host.Step(0.02f);
    }

    void Author(Scene scene)
    {
        // Each Add returns the new component, so the chain goes back through Object to put all
        // three on the same player object.
        Player = scene.Create("player").Add<CopyTransformFromSceneObjectAuthoring>().Object.Add<CullPointRuntimeAuthoring>().Object.Add<RuntimeEntityAuthoring>().Transform;
        var ground = scene.Create("ground");
        ground.Layer = Layers.Ground;
        // The box is 2 high and centred at -1, so its upper side lies exactly at height 0. With a
        // width of 4000 it extends 2000 in each direction.
        ground.Transform.Position = new Vector3(0, -1, 0);
        ground.Add<BoxCollider>(c => c.Size = new Vector3(4000, 2, 4000));

        var authored = scene.Create("EntitySubScene");
        var features = authored.Add<CitySettingsSimulationInitializer>(s =>
        {
            s.Settings = CityTraffic.Features(hasStreetLife: true);
            // Runs on the finished defaults, so a test can switch off features as well as add
            // them.
            Features?.Invoke(s.Settings);
        });
        var traffic = AddTraffic(authored, features);
        var hulls = AddCars(authored, traffic);
        var holder = AddPeople(authored, features);
        // A reach of 300 gives a visible distance of 150 and a maximum of 300. Height is ignored,
        // so only the distance on the ground counts.
        authored.Add<CullConfigAuthoring>(c => c.cullConfig = new CullConfig { visibleDistance = Reach / 2, maxDistance = Reach, ignoreY = true });
        authored.Add<CitySpawnConfigAuthoring>();
        authored.Add<RoadStatConfigAuthoring>();
        authored.Add<TrafficRoadConfigAuthoring>();
        authored.Add<TrafficRoadOverlapConfigAuthoring>();
        authored.Add<PathGraphEntityAuthoring>();
        // The last addition before baking. Roads or settings put on the object later would not
        // reach the world.
        Roads(authored);
        // Only the authored object is baked; the player, the ground and the start object stay
        // outside. Finish has to be called before the baking is disposed.
        using (var baking = new SceneBaking(typeof(InitializerBase).Assembly))
        {
            baking.Bake(authored);
            SectionedScene.Load(Entities, baking.Finish());
        }

        // Created after the baked entities are loaded, so that the initializers find their
        // configs.
        var start = scene.Create("start");
        var trafficInitializer = start.Add<TrafficInitializer>();
        var people = start.Add<PedestrianGlobalInitializer>();
        // The installer gets the same traffic settings, car pool and pedestrian holder that were
        // used for baking, so both sides agree on their values.
        start.Add<ManualSceneContext>(context => context.Installers.Add(start.Add<TrafficSimulationInstaller>(installer =>
        {
            installer.coreInstaller = start.Add<CityCoreInstaller>(core => core.citySettingsInitializer = features);
            installer.trafficCarPoolGlobal = hulls;
            installer.trafficSettings = traffic;
            installer.navMeshObstacleFactory = start.Add<NavMeshObstacleFactory>(f => f.template = new Template("obstacle", static o => o.Add<NavigationObstacle>()));
            installer.trafficInitializer = trafficInitializer;
            installer.pedestrianGlobalInitializer = people;
            installer.pedestrianSpawnerConfigHolder = holder;
        })));
        bootstrap = start.Add<SimulationBootstrap>(b => b.autoBootstrap = true);
        // The settings come first, then the core and shared systems, then people and traffic. The
        // features callback has already run, so Construct receives the adjusted settings.
        bootstrap.Initializers.AddRange(
            [features, start.Add<CoreSimulationSystemsInitializer>(), start.Add<CitySimulationInitializer>(c => c.Construct(features.Settings)), people, trafficInitializer]);
    }

    TrafficSettings AddTraffic(SceneObject authored, CitySettingsInitializerBase features)
    {
        var traffic = authored.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = features;
            t.trafficCarSpawnerConfig = new TrafficCarSpawnerConfig { preferableCount = Cars };
            t.trafficCarSettingsConfig = CityTraffic.Cars;
            // Set on the object that was assigned just before, and only true if pedestrians find
            // their way round cars by the navigation mesh.
            t.trafficCarSettingsConfig.HasNavObstacle = Avoidance == ObstacleAvoidanceType.SimpleNavMesh;
        });
        authored.Add<TrafficRuntimeSettingsAuthoring>(t =>
        {
            t.citySettingsInitializer = features;
            t.trafficSettings = traffic;
        });
        authored.Add<TrafficNavConfigAuthoring>(c => c.Config = CityTraffic.Navigation);
        authored.Add<TrafficRailConfigAuthoring>();
        authored.Add<TrafficApproachConfigAuthoring>();
        authored.Add<TrafficChangeLaneConfigAuthoring>();
        authored.Add<TrafficObstacleConfigAuthoring>(c => c.Config = CityTraffic.Obstacles);
        authored.Add<TrafficNpcObstacleConfigAuthoring>(c => c.Config = CityTraffic.PeopleInTheWay);
        authored.Add<TrafficCollisionConfigAuthoring>(c => c.Config = CityTraffic.Collisions);
        authored.Add<TrafficAvoidanceConfigAuthoring>();
        authored.Add<TrafficCustomDestinationConfigAuthoring>();
        authored.Add<TrafficAntistuckConfigAuthoring>(c => c.Config = CityTraffic.Stuck);
        authored.Add<TrafficParkingConfigAuthoring>(c => c.citySettingsInitializer = features);
        authored.Add<TrafficPublicSpawnerSettingsAuthoring>();
        authored.Add<TrafficNavMeshLoaderConfigAuthoring>(c => c.Config = new() { LoadOnlyInView = false });
        authored.Add<NavmeshObstacleEntityAuthoring>();
        // Needs the traffic settings created at the top of this method. The mask joins two layers
        // into one bit set, which the field takes as unsigned.
        authored.Add<TrafficRaycastConfigAuthoring>(c =>
        {
            c.Config = CityTraffic.Casts;
            c.citySettingsInitializer = features;
            c.trafficSettings = traffic;
            c.hybridModeLayer = (uint)Layers.Mask(Layers.Vaduv, Layers.Trailer);
        });
        return traffic;
    }

    TrafficCarPoolGlobal AddCars(SceneObject authored, TrafficSettings traffic)
    {
        // The order of these entries gives the models their numbers, and the ids tie them to
        // templates. The line is registered even if the town has no line vehicle, which keeps the
        // numbers fixed.
        var models = new VehicleDataCollection();
        models.AddData("Sedan", "sedan");
        models.AddData("Line", LineVehicleId);
        var holder = authored.Add<VehicleDataHolder>(holder => holder.SetConfig(models));
        var sedan = new Template("sedan", car =>
        {
            car.Add<TrafficCarEntityAuthoring>(authoring =>
            {
                authoring.customID = true;
                // Must equal the id registered for the sedan above, or the template would not
                // match its model.
                authoring.id = "sedan";
                // A box 2 wide, 1.5 high and 4.4 long. Its centre is at half its height, so it
                // stands on the ground at 0.
                authoring.SetCustomBounds(new Bounds(new Vector3(0, 0.75f, 0), new Vector3(2, 1.5f, 4.4f)), setCustomType: true);
            });
            car.Add<TrafficCarHybridSceneEntityAuthoring>();
        });
        var pairs = authored.Add<TrafficEntityPoolBakerRef>(cars =>
        {
            cars.vehicleDataHolder = holder;
            // The sedan is present in any town. A line vehicle is added behind it if the test
            // supplies one.
            List<CarTemplatePair> templates = [new() { Weight = 1, EntityTemplate = sedan, HullTemplate = CarHull.Templates[0] }];
            if (LineVehicle is not null) templates.Add(LineVehicle);
            // The preset is stored for the entity type of the traffic settings, so these must be
            // configured before this method is called.
            cars.SetPreset(new TrafficCarPoolPreset { TemplateDatas = templates }, traffic.EntityType);
        });
        return authored.Add<TrafficCarPoolGlobal>(hulls =>
        {
            hulls.trafficSettings = traffic;
            hulls.vehicleDataHolder = holder;
            hulls.trafficEntityPoolBakerRef = pairs;
        });
    }

    PedestrianSpawnerConfigHolder AddPeople(SceneObject authored, CitySettingsInitializerBase features)
    {
        // This one object goes to both the holder and the template authoring below, so a later
        // change to it is seen by both.
        var settings = new PedestrianSettingsConfig { pedestrianSkinType = NpcSkinType.NoSkin, talkingPedestrianSpawnChance = 0, obstacleAvoidanceType = Avoidance, pedestrianNavigationType = Navigation };
        var person = new Template("person", static o => o.Add<PedestrianAuthoring>());
        var holder = authored.Add<PedestrianSpawnerConfigHolder>(h =>
        {
            h.pedestrianSettingsConfig = settings;
            h.pedestrianSpawnerConfig = new PedestrianSpawnerConfig { minPedestrianCount = People };
            // Templates are filed under the name of the entity type as text. The type is written
            // in full because the traffic namespace has an EntityType too.
            h.pedestrianTemplateEntityData = new PedestrianTemplateEntityData
            { pedestrianEntityTemplateData = new() { [nameof(Streethaul.Sim.Pedestrians.EntityType.NoPhysics)] = new() { List = [person] } } };
        });
        authored.Add<PedestrianEntityTemplateAuthoring>(t =>
        {
            t.pedestrianSettingsConfig = settings;
            t.citySettingsInitializerBase = features;
            t.pedestrianTemplateEntityData = holder.pedestrianTemplateEntityData;
        });
        authored.Add<PedestrianSettingsConfigAuthoring>(c =>
        {
            c.pedestrianSpawnerConfigHolder = holder;
            c.citySettingsInitializer = features;
        });
        // The authorings here take the holder either through Construct or through a field, whose
        // name differs between them. All of them must point to the same holder.
        authored.Add<PedestrianSpawnerConfigAuthoring>(c => c.Construct(holder));
        authored.Add<PedestrianTalkSpawnerConfigAuthoring>(c => c.Construct(holder));
        authored.Add<PedestrianDestinationConfigAuthoring>(c => c.pedestrianSpawnerConfigHolder = holder);
        authored.Add<PedestrianRagdollConfigAuthoring>(c => c.pedestrianSpawnerConfig = holder);
        authored.Add<PedestrianStateAuthoring>();
        authored.Add<PedestrianCrowdAvoidanceAuthoring>(c => c.Config = Crowd);
        authored.Add<PedestrianObstacleLocalAvoidanceSettingsAuthoring>();
        authored.Add<NavAgentConfigAuthoring>();
        authored.Add<PedestrianAntistuckConfigAuthoring>();
        authored.Add<PedestrianTriggerConfigAuthoring>();
        authored.Add<PedestrianScaryTriggerConfigAuthoring>();
        authored.Add<NpcCommonConfigAuthoring>(c => c.npcCommonSettingsConfig = new NpcCommonSettingsConfig());
        // The caller passes this holder on to the installer, which is why it is returned.
        return holder;
    }
}
