/*
 * Holds the building blocks from which a test puts together a simulated city. Most methods add
 * components to an authored object that the caller bakes afterwards, and they return the settings
 * that later calls need: AddTrafficSettings comes before AddTrafficConfigs and AddSedans, and
 * AddPeople before AddStart. AddStart builds the separate object that starts the simulation and
 * links it to those settings. The components refer to one another directly, so the calls for one
 * city must share the same settings objects.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using CityTraffic = Streethaul.Content.TrafficValues;

namespace Streethaul.Common;

/// <summary>Parts of cities that tests build like a game does. Tests then set the values that matter to them.</summary>
static class TestCity
{
    /// <summary>Adds a player, around whom the city is simulated.</summary>
    public static SceneObject AddPlayer(Scene scene)
    {
        // The components are added with their default values. The caller keeps the returned object
        // to move the centre of the simulation.
        var player = scene.Create("player");
        player.Add<CopyTransformFromSceneObjectAuthoring>();
        player.Add<CullPointRuntimeAuthoring>();
        player.Add<RuntimeEntityAuthoring>();
        return player;
    }

    public static void AddGround(Scene scene)
    {
        var ground = scene.Create("ground");
        ground.Layer = Layers.Ground;
        // Half of the box's height of 2 metres, so that the surface lies at height 0.
        ground.Transform.Position = new Vector3(0, -1, 0);
        ground.Add<BoxCollider>(c => c.Size = new Vector3(4000, 2, 4000));
    }

    /// <param name="visible">Metres around the player within which cars and pedestrians are in view.</param>
    /// <param name="most">Metres around the player within which they exist.</param>
    public static void AddRoadConfigs(SceneObject authored, float visible, float most)
    {
        // Height is ignored, so the two distances are meant along the ground.
        authored.Add<CullConfigAuthoring>(c =>
            c.cullConfig = new CullConfig { visibleDistance = visible, maxDistance = most, ignoreY = true });
        authored.Add<CitySpawnConfigAuthoring>();
        authored.Add<RoadStatConfigAuthoring>();
        authored.Add<TrafficRoadConfigAuthoring>();
        authored.Add<TrafficRoadOverlapConfigAuthoring>();
        authored.Add<PathGraphEntityAuthoring>();
    }

    public static TrafficSettings AddTrafficSettings(SceneObject authored, CitySettingsInitializerBase features, int cars)
    {
        // One settings object is shared by the runtime settings below and, through the return
        // value, by the casts, the car pools and the installer. The number of cars is only a
        // preferred count.
        var traffic = authored.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = features;
            t.trafficCarSpawnerConfig = new TrafficCarSpawnerConfig { preferableCount = cars };
            t.trafficCarSettingsConfig = CityTraffic.Cars;
        });
        authored.Add<TrafficRuntimeSettingsAuthoring>(t =>
        {
            t.citySettingsInitializer = features;
            t.trafficSettings = traffic;
        });
        return traffic;
    }

    /// <summary>Adds the settings of how cars drive.</summary>
    public static void AddTrafficConfigs(SceneObject authored, CitySettingsInitializerBase features, TrafficSettings traffic)
    {
        // The components with a Config take shared values from the content. Those without one keep
        // their defaults.
        authored.Add<TrafficNavConfigAuthoring>(c => c.Config = CityTraffic.Navigation);
        authored.Add<TrafficRailConfigAuthoring>();
        authored.Add<TrafficApproachConfigAuthoring>();
        authored.Add<TrafficChangeLaneConfigAuthoring>();
        authored.Add<TrafficObstacleConfigAuthoring>(c => c.Config = CityTraffic.Obstacles);
        authored.Add<TrafficNpcObstacleConfigAuthoring>();
        authored.Add<TrafficCollisionConfigAuthoring>(c => c.Config = CityTraffic.Collisions);
        authored.Add<TrafficAvoidanceConfigAuthoring>();
        authored.Add<TrafficCustomDestinationConfigAuthoring>();
        authored.Add<TrafficAntistuckConfigAuthoring>(c => c.Config = CityTraffic.Stuck);
        authored.Add<TrafficParkingConfigAuthoring>();
        authored.Add<TrafficRaycastConfigAuthoring>(c =>
        {
            c.Config = CityTraffic.Casts;
            c.citySettingsInitializer = features;
            c.trafficSettings = traffic; // without these settings, casts hit the ground and cars stop for good
            // Limits the casts to these two layers, so the ground's layer is not among them. The
            // field takes an unsigned mask, hence the conversion.
            c.hybridModeLayer = (uint)Layers.Mask(Layers.Vaduv, Layers.Trailer);
        });
    }

    /// <param name="other">A second kind of car, which gets the id <paramref name="otherId"/>.</param>
    public static TrafficCarPoolGlobal AddSedans(
        SceneObject authored,
        TrafficSettings traffic,
        CarTemplatePair? other = null,
        string otherId = "other")
    {
        // Three components are chained here: the holder knows the models and their ids, the pairs
        // join the templates with that holder, and the pool refers to both. Each is created before
        // the one that needs it.
        var models = new VehicleDataCollection();
        // The second text is the id, and the sedan's template below states the same one. Change
        // both together.
        models.AddData("Sedan", "sedan");
        // The sedan has a weight of 1, so the weight of another pair is relative to that.
        List<CarTemplatePair?> cars = [new() { Weight = 1, EntityTemplate = sedan, HullTemplate = CarHull.Templates[0] }];
        if (other is not null)
        {
            // The id is registered here under the caller's name for it, while the template comes
            // ready-made in the pair. As with the sedan, the two should agree.
            models.AddData("Other", otherId);
            cars.Add(other);
        }
        var holder = authored.Add<VehicleDataHolder>(h => h.SetConfig(models));
        var pairs = authored.Add<TrafficEntityPoolBakerRef>(p =>
        {
            p.vehicleDataHolder = holder;
            // The entity type is read from the traffic settings at this moment, so it has to be
            // chosen before this method is called.
            p.SetPreset(new TrafficCarPoolPreset { TemplateDatas = cars }, traffic.EntityType);
        });
        return authored.Add<TrafficCarPoolGlobal>(hulls =>
        {
            hulls.trafficSettings = traffic;
            hulls.vehicleDataHolder = holder;
            hulls.trafficEntityPoolBakerRef = pairs;
        });
    }

    static readonly Template sedan = new("sedan", static car =>
    {
        car.Add<TrafficCarEntityAuthoring>(authoring =>
        {
            // Makes the car use the id given by hand on the next line, which is the one in the
            // model list.
            authoring.customID = true;
            authoring.id = "sedan";
            // The box is 2 metres wide, 1.5 high and 4.4 long. Its centre is at half the height,
            // so it starts at the car's origin and reaches up to 1.5.
            authoring.SetCustomBounds(new Bounds(new Vector3(0, 0.75f, 0), new Vector3(2, 1.5f, 4.4f)), setCustomType: true);
        });
        car.Add<TrafficCarHybridSceneEntityAuthoring>();
    });

    /// <summary>Adds the settings of how pedestrians are spawned and how they behave.</summary>
    public static PedestrianSpawnerConfigHolder AddPeople(
        SceneObject authored,
        CitySettingsInitializerBase features,
        PedestrianSettingsConfig settings,
        PedestrianSpawnerConfig spawner,
        params List<Template?> people)
    {
        // The holder is the hub for the pedestrians' settings: most components below get it
        // instead of the single configs, so they see the same objects.
        var holder = authored.Add<PedestrianSpawnerConfigHolder>(h =>
        {
            h.pedestrianSettingsConfig = settings;
            h.pedestrianSpawnerConfig = spawner;
            // The templates are filed under the name of the entity type that the settings have
            // now. If the type is changed after this call, the list stays under the old name.
            h.pedestrianTemplateEntityData = new PedestrianTemplateEntityData
            { pedestrianEntityTemplateData = new() { [settings.pedestrianEntityType.ToString()] = new() { List = people } } };
        });
        authored.Add<PedestrianEntityTemplateAuthoring>(t =>
        {
            t.pedestrianSettingsConfig = settings;
            t.citySettingsInitializerBase = features;
            // Takes the very object that the holder has, so that both refer to one list of
            // templates.
            t.pedestrianTemplateEntityData = holder.pedestrianTemplateEntityData;
        });
        authored.Add<PedestrianSettingsConfigAuthoring>(c =>
        {
            c.pedestrianSpawnerConfigHolder = holder;
            c.citySettingsInitializer = features;
        });
        authored.Add<PedestrianSpawnerConfigAuthoring>(c => c.Construct(holder));
        authored.Add<PedestrianTalkSpawnerConfigAuthoring>(c => c.Construct(holder));
        authored.Add<PedestrianDestinationConfigAuthoring>(c => c.pedestrianSpawnerConfigHolder = holder);
        authored.Add<PedestrianRagdollConfigAuthoring>(c => c.pedestrianSpawnerConfig = holder);
        authored.Add<PedestrianStateAuthoring>();
        authored.Add<PedestrianCrowdAvoidanceAuthoring>();
        authored.Add<PedestrianAntistuckConfigAuthoring>();
        authored.Add<PedestrianTriggerConfigAuthoring>();
        authored.Add<PedestrianScaryTriggerConfigAuthoring>();
        authored.Add<NpcCommonConfigAuthoring>(c => c.npcCommonSettingsConfig = new NpcCommonSettingsConfig());
        // AddStart needs this holder for the installer.
        return holder;
    }

    /// <param name="setUp">Sets the installer's other parts.</param>
    public static SimulationBootstrap AddStart(Scene scene, CitySettingsSimulationInitializer features, TrafficSettings traffic,
        PedestrianSpawnerConfigHolder holder, Action<TrafficSimulationInstaller> setUp)
    {
        // These components are created first because the installer and the list of initializers
        // both refer to them.
        var start = scene.Create("start");
        var trafficInitializer = start.Add<TrafficInitializer>();
        var people = start.Add<PedestrianGlobalInitializer>();
        var core = start.Add<CoreSimulationSystemsInitializer>();
        // The installer is added while the context is set up, and it is complete, including the
        // caller's parts, before it enters the context's list.
        start.Add<ManualSceneContext>(context => context.Installers.Add(start.Add<TrafficSimulationInstaller>(installer =>
        {
            installer.coreInstaller = start.Add<CityCoreInstaller>(c =>
            {
                c.citySettingsInitializer = features;
                c.coreSimulationInitializer = core;
            });
            installer.trafficSettings = traffic;
            installer.trafficInitializer = trafficInitializer;
            installer.pedestrianGlobalInitializer = people;
            installer.pedestrianSpawnerConfigHolder = holder;
            // Runs after the common parts are set, so the caller can read or replace them and can
            // reach the start object through the installer.
            setUp(installer);
        })));
        var bootstrap = start.Add<SimulationBootstrap>(b => b.autoBootstrap = true);
        // The settings and the core stand ahead of the people and the traffic. Keep this order
        // when adding an initializer. The settings component is the one entry that lives on the
        // authored object rather than on the start object.
        bootstrap.Initializers.AddRange(
            [
                features,
                core,
                start.Add<CitySimulationInitializer>(c => c.Construct(features.Settings)),
                people,
                trafficInitializer
            ]);
        // The caller can step the host and watch the progress of this object, as PeopleTown does
        // until it reaches 1.
        return bootstrap;
    }
}
