using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;
using CityTraffic = Streethaul.Content.TrafficValues;

namespace Streethaul.Tests.Sim;

/// <summary>A scene is authored and baked as a game does it, and started by its bootstrap.</summary>
public class CityStartTest
{
    const int Cars = 12, Town = 110;

    readonly Host host = new() { Random = new Random(7), IsRepeatable = true };
    readonly SceneNetworkStatus network = new();
    SimulationBootstrap bootstrap = null!;
    RuntimeRoadManagerCustom roads = null!;

    [Theory]
    [InlineData(WorldSimulationType.HybridScene, true)]
    [InlineData(WorldSimulationType.Kelvo, true)]
    [InlineData(WorldSimulationType.HybridScene, false)]
    public void A_scene_starts_its_city_without_an_error(WorldSimulationType simulation, bool hasTraffic)
    {
        Start(new GeneralSettingDataSimulation { WorldSimulationType = simulation, HasTraffic = hasTraffic, HasPedestrian = false });
        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal(1, bootstrap.Progress);
        Assert.Equal(hasTraffic, DefaultWorldUtils.DefaultWorld.Find<TrafficInputSystem>() is not null);
        Assert.Equal(hasTraffic, TrafficSpawnerSystem.IsInitialized);
    }

    [Fact]
    public void A_client_shows_traffic_and_leaves_the_driving_to_its_server()
    {
        network.SetState(isServer: false, isClient: true, singleplayer: false);
        Start(new GeneralSettingDataSimulation { HasPedestrian = false });
        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal(1, bootstrap.Progress);
        var world = DefaultWorldUtils.DefaultWorld;
        Assert.NotNull(world.Find<CarSimpleWheelSystem>());
        Assert.NotNull(world.Find<ClientCarIgnitionSoundSystem>());
        Assert.Null(world.Find<TrafficInputSystem>());
    }

    /// <summary>Each seed puts the cars elsewhere and sends them other ways, so a jam that only some meetings lead to shows too.</summary>
    [Theory]
    [InlineData(1), InlineData(6), InlineData(9), InlineData(11)]
    public void Cars_drive_through_the_streets_of_a_town(int seed)
    {
        const int seconds = 40;
        host.Random = new Random(seed);
        Start(new GeneralSettingDataSimulation { WorldSimulationType = WorldSimulationType.HybridScene, HasPedestrian = false });
        var cars = DefaultWorldUtils.EntityManager.Query().All<TrafficTag, SceneObjectRef>();
        Assert.Equal(Cars, cars.Count);
        var driven = new Dictionary<Entity, float>();
        var places = cars.ToArray().ToDictionary(car => car, Place);
        for (int second = 0; second < seconds; second++)
        {
            for (int frame = 0; frame < 50; frame++) host.Step(0.02f);
            foreach (var car in cars.ToArray())
            {
                var place = Place(car);
                driven[car] = driven.GetValueOrDefault(car) + Vector3.Distance(places.GetValueOrDefault(car, place), place);
                places[car] = place;
            }
        }

        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal(Cars, driven.Count);
        Assert.All(driven.Values, metres => Assert.InRange(metres, 4 * seconds, 14 * seconds));
        Assert.All(places.Values, place => Assert.InRange(MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Z)), 0, Town + 10));
    }

    static Vector3 Place(Entity car) => DefaultWorldUtils.EntityManager.Read<SceneObjectRef>(car).GetValue()!.Transform.Position;

    void Start(GeneralSettingDataSimulation settings)
    {
        host.Load("Town", scene => bootstrap = Author(scene, settings));
        roads.OnInitialized += () => roads.AddSegmentsSync(RawRoadBuild.Run(new RawRoadSettings { ObjectPoolSize = 0 }, Blocks()));
        for (int frame = 0; frame < 500 && bootstrap.Progress < 1; frame++) host.Step(0.02f);
    }

    /// <summary>Four blocks of houses, with streets round and between them.</summary>
    static List<RoadSceneUtils.RawPathData> Blocks()
    {
        var streets = new List<RoadSceneUtils.RawPathData>();
        for (int at = -Town; at <= Town; at += Town)
        {
            streets.Add(new([new(-Town, 0, at), new(Town, 0, at)]));
            streets.Add(new([new(at, 0, -Town), new(at, 0, Town)]));
        }
        return streets;
    }

    SimulationBootstrap Author(Scene scene, GeneralSettingDataSimulation settings)
    {
        scene.Create("player").Add<CopyTransformFromSceneObjectAuthoring>().Object.Add<CullPointRuntimeAuthoring>().Object.Add<RuntimeEntityAuthoring>();
        roads = scene.Create("roads").Add<RuntimeRoadManagerCustom>();
        var ground = scene.Create("ground");
        ground.Layer = Layers.Ground;
        ground.Transform.Position = new Vector3(0, -1, 0);
        ground.Add<BoxCollider>(c => c.Size = new Vector3(4000, 2, 4000));

        var authored = scene.Create("EntitySubScene");
        var settingsInitializer = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = settings);
        var traffic = authored.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = settingsInitializer;
            t.trafficCarSpawnerConfig = new TrafficCarSpawnerConfig { preferableCount = Cars };
            t.trafficCarSettingsConfig = CityTraffic.Cars;
        });
        authored.Add<TrafficRuntimeSettingsAuthoring>(t =>
        {
            t.citySettingsInitializer = settingsInitializer;
            t.trafficSettings = traffic;
        });
        var hulls = AddCars(authored, traffic);
        authored.Add<CullConfigAuthoring>(c => c.cullConfig = new CullConfig { visibleDistance = 160, maxDistance = 300, ignoreY = true });
        authored.Add<CitySpawnConfigAuthoring>();
        authored.Add<RoadStatConfigAuthoring>();
        authored.Add<TrafficRoadConfigAuthoring>();
        authored.Add<TrafficRoadOverlapConfigAuthoring>();
        authored.Add<PathGraphEntityAuthoring>();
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
            c.citySettingsInitializer = settingsInitializer;
            c.trafficSettings = traffic; // without it casts hit the ground, and a car that casts once stands for good
            c.hybridModeLayer = (uint)Layers.Mask(Layers.Vaduv, Layers.Trailer);
        });
        using (var baking = new SceneBaking(typeof(InitializerBase).Assembly))
        {
            baking.Bake(authored);
            DefaultWorldUtils.EntityManager.CopyFrom(baking.Finish());
        }

        var start = scene.Create("start");
        var trafficInitializer = start.Add<TrafficInitializer>();
        start.Add<ManualSceneContext>(context => context.Installers.Add(start.Add<TrafficSimulationInstaller>(installer =>
        {
            installer.coreInstaller = start.Add<CityCoreInstaller>(core => core.citySettingsInitializer = settingsInitializer);
            installer.trafficCarPoolGlobal = hulls;
            installer.trafficSettings = traffic;
            installer.trafficInitializer = trafficInitializer;
        })));
        var made = start.Add<SimulationBootstrap>(b =>
        {
            b.autoBootstrap = true;
            b.networkStatusProvider = new NetworkStatusProvider { NetworkStatus = network };
        });
        made.Initializers.AddRange(
            [settingsInitializer, start.Add<CoreSimulationSystemsInitializer>(), start.Add<CitySimulationInitializer>(c => c.Construct(settings)), trafficInitializer]);
        return made;
    }

    static TrafficCarPoolGlobal AddCars(SceneObject authored, TrafficSettings traffic)
    {
        var type = traffic.EntityType;
        var models = new VehicleDataCollection();
        models.AddData("Sedan", "sedan");
        var holder = authored.Add<VehicleDataHolder>(holder => holder.SetConfig(models));
        var sedan = new Template("sedan", car =>
        {
            car.Add<TrafficCarEntityAuthoring>(authoring =>
            {
                authoring.customID = true;
                authoring.id = "sedan";
                authoring.SetCustomBounds(new Bounds(new Vector3(0, 0.75f, 0), new Vector3(2, 1.5f, 4.4f)), setCustomType: true);
            });
            if (type == EntityType.HybridEntityScenePhysics) car.Add<TrafficCarHybridSceneEntityAuthoring>();
        });
        var pairs = authored.Add<TrafficEntityPoolBakerRef>(cars =>
        {
            cars.vehicleDataHolder = holder;
            cars.SetPreset(new TrafficCarPoolPreset { TemplateDatas = [new CarTemplatePair { Weight = 1, EntityTemplate = sedan, HullTemplate = CarHull.Templates[0] }] }, type);
        });
        return authored.Add<TrafficCarPoolGlobal>(hulls =>
        {
            hulls.trafficSettings = traffic;
            hulls.vehicleDataHolder = holder;
            hulls.trafficEntityPoolBakerRef = pairs;
        });
    }
}
