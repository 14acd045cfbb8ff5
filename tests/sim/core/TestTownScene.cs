/*
 * Builds a small town for tests and runs it until its start-up is complete. A test sets the
 * options in the initializer and calls Start, which seeds the host, loads the scene through Author
 * and steps until the bootstrap reports full progress. Author adds settings, traffic and people to
 * one object, lets the test add its roads, bakes that object into the default world and then adds
 * the bootstrap. TestCity supplies the shared building blocks, while AddTraffic and AddPeople
 * adjust what it returns.
 */
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;
using CityTraffic = Streethaul.Content.TrafficValues;

namespace Streethaul.Tests.Sim;

/// <summary>A scene with cars and pedestrians on authored roads, built as in the game and started by its bootstrap.</summary>
sealed class TestTownScene
{
    public Host Host { get; } = new();
    public int Cars { get; init; } = 20;
    public int People { get; init; } = 40;

    /// <summary>Metres around the player within which cars and pedestrians exist.</summary>
    public float Reach { get; init; } = 300;

    /// <summary>
    /// Also decides whether cars act as navigation obstacles, see AddTraffic.
    /// </summary>
    public ObstacleAvoidanceType Avoidance { get; init; } = ObstacleAvoidanceType.CrowdAvoidance;
    public NpcNavigationType Navigation { get; init; }
    public PedestrianCrowdAvoidanceBlob Crowd { get; init; } = new();

    /// <summary>Adds the roads, and settings that the test needs.</summary>
    public required Action<SceneObject> Roads { get; init; }

    /// <summary>Switches features on, besides cars and pedestrians.</summary>
    public Action<GeneralSettingDataSimulation>? Features { get; init; }

    /// <summary>A vehicle for public lines, such as a train. Its template has to use <see cref="LineVehicleId"/>.</summary>
    public CarTemplatePair? LineVehicle { get; init; }

    public const string LineVehicleId = "line";
    public const int LineVehicleModel = 1;

    /// <summary>
    /// Refers to the default world and not to this instance, so it needs a host to exist.
    /// </summary>
    public static EntityManager Entities => DefaultWorldUtils.EntityManager;

    /// <summary>
    /// Null until Start has loaded the scene, as is the bootstrap.
    /// </summary>
    public Transform Player { get; private set; } = null!;

    SimulationBootstrap bootstrap = null!;

    /// <summary>
    /// The seed is set before loading, so random draws made while the scene is built follow it too.
    /// The loop gives up after 500 frames, ten simulated seconds, without an error; a test that
    /// depends on a finished start has to notice that itself.
    /// </summary>
    public void Start(int seed)
    {
        Host.Random = new Random(seed);
        Host.Load("Town", Author);
        for (var frame = 0; frame < 500 && bootstrap.Progress < 1; frame++)
            Host.Step(0.02f);
    }

    void Author(Scene scene)
    {
        Player = TestCity.AddPlayer(scene).Transform;
        TestCity.AddGround(scene);

        var authored = scene.Create("EntitySubScene");
        var features = authored.Add<CitySettingsSimulationInitializer>(s =>
        {
            // The test's callback runs after the defaults are set, so it can override them.
            s.Settings = CityTraffic.Features(hasStreetLife: true);
            Features?.Invoke(s.Settings);
        });
        var traffic = AddTraffic(authored, features);
        var hulls = TestCity.AddSedans(authored, traffic, LineVehicle, LineVehicleId);
        var people = AddPeople(authored, features);
        // With the usual reach of 300, the visible distance is 150 and the outermost one 300.
        TestCity.AddRoadConfigs(authored, visible: Reach / 2, most: Reach);
        // Called when the other settings are in place, so the callback can also look them up and
        // change them, and before baking, so that what it adds is baked too.
        Roads(authored);
        using (var baking = new SceneBaking(typeof(InitializerBase).Assembly))
        {
            baking.Bake(authored);
            // The result is loaded while the baking is still open, and before the bootstrap is
            // added, so the start-up finds the baked entities in the world.
            SectionedScene.Load(Entities, baking.Finish());
        }

        bootstrap = TestCity.AddStart(scene, features, traffic, people, installer =>
        {
            installer.trafficCarPoolGlobal = hulls;
            installer.navMeshObstacleFactory = installer.Object.Add<NavMeshObstacleFactory>(f =>
                f.template = new Template("obstacle", static o => o.Add<NavigationObstacle>()));
        });
    }

    TrafficSettings AddTraffic(SceneObject authored, CitySettingsInitializerBase features)
    {
        var traffic = TestCity.AddTrafficSettings(authored, features, Cars);
        // Cars need obstacles on the navigation mesh only if pedestrians avoid them by that mesh.
        traffic.trafficCarSettingsConfig!.HasNavObstacle = Avoidance == ObstacleAvoidanceType.SimpleNavMesh;
        TestCity.AddTrafficConfigs(authored, features, traffic);
        // This and the next line replace values on components that AddTrafficConfigs has to have
        // added; Get would otherwise find nothing to change.
        authored.Get<TrafficNpcObstacleConfigAuthoring>()!.Config = CityTraffic.PeopleAsObstacles;
        authored.Get<TrafficParkingConfigAuthoring>()!.citySettingsInitializer = features;
        authored.Add<TrafficPublicSpawnerSettingsAuthoring>();
        authored.Add<TrafficNavMeshLoaderConfigAuthoring>(c => c.Config = TownNavigation.CarsOnMesh);
        authored.Add<NavmeshObstacleEntityAuthoring>();
        return traffic;
    }

    PedestrianSpawnerConfigHolder AddPeople(SceneObject authored, CitySettingsInitializerBase features)
    {
        // No skins, and no chance of talking pedestrians, which keeps the crowd to plain walkers.
        var settings = new PedestrianSettingsConfig
        {
            pedestrianSkinType = NpcSkinType.NoSkin,
            talkingPedestrianSpawnChance = 0,
            obstacleAvoidanceType = Avoidance,
            pedestrianNavigationType = Navigation
        };
        var people = TestCity.AddPeople(
            authored,
            features,
            settings,
            new() { minPedestrianCount = People },
            new Template("person", static o => o.Add<PedestrianAuthoring>()));
        // Depends on AddPeople of TestCity having added the avoidance component before.
        authored.Get<PedestrianCrowdAvoidanceAuthoring>()!.Config = Crowd;
        authored.Add<PedestrianObstacleLocalAvoidanceSettingsAuthoring>();
        authored.Add<NavAgentConfigAuthoring>();
        return people;
    }
}
