/*
 * Builds a small town in code, bakes its settings and cars into the default world, and lets a
 * SimulationBootstrap start it. Each test calls Start, which loads the scene through Author,
 * supplies the roads once the road manager is ready, and steps the host until the start is
 * complete. The tests then look at the log, at the systems that exist, or at the distances the
 * cars have driven.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>A scene is built and baked as in the game, and started by its bootstrap.</summary>
public class CityStartTest
{
    /// <summary>
    /// Town is half the width of the town: the streets run from -110 to 110 metres on both axes.
    /// </summary>
    const int Cars = 12, Town = 110;

    readonly Host host = new() { Random = new Random(7), IsRepeatable = true };
    readonly SceneNetworkStatus network = new();
    /// <summary>
    /// Author sets this field and `roads` while the scene loads, so they can be used only after
    /// that.
    /// </summary>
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
        // Without traffic the systems must be absent altogether, not just idle.
        Assert.Equal(hasTraffic, TrafficSpawnerSystem.IsInitialized);
    }

    [Fact]
    public void A_client_shows_traffic_but_only_its_server_moves_the_cars()
    {
        // The state is set before Start, because the bootstrap gets this object from Author and
        // decides by it what to start.
        network.SetState(isServer: false, isClient: true, singleplayer: false);
        Start(new GeneralSettingDataSimulation { HasPedestrian = false });
        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal(1, bootstrap.Progress);
        var world = DefaultWorldUtils.DefaultWorld;
        Assert.NotNull(world.Find<CarSimpleWheelSystem>());
        Assert.NotNull(world.Find<ClientCarIgnitionSoundSystem>());
        Assert.Null(world.Find<TrafficInputSystem>());
    }

    /// <summary>Each seed spawns the cars elsewhere with other routes, so that rare jams show too.</summary>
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
        for (var second = 0; second < seconds; second++)
        {
            // 50 steps of 0.02 seconds make one second. Distances are measured between places a
            // second apart, so a car that turns a corner is credited with slightly less than it
            // drove.
            for (var frame = 0; frame < 50; frame++)
                host.Step(0.02f);
            foreach (var car in cars.ToArray())
            {
                var place = Place(car);
                // A car that wasn't there a second ago is compared with its own place and adds 0,
                // instead of a jump from the origin.
                driven[car] = driven.GetValueOrDefault(car) + Vector3.Distance(places.GetValueOrDefault(car, place), place);
                places[car] = place;
            }
        }

        Assert.Equal([], host.LogLines.Errors);
        // A car entity that appeared later would add a key of its own, so this count also shows
        // that no others joined the first 12.
        Assert.Equal(Cars, driven.Count);
        // Over 40 seconds this allows 160 to 560 metres, an average of 4 to 14 metres per second.
        // A car stuck in a jam for long falls below it.
        Assert.All(driven.Values, metres => Assert.InRange(metres, 4 * seconds, 14 * seconds));
        // The larger of the two coordinates must stay within 120 metres, which leaves 10 metres
        // beyond the outer streets.
        Assert.All(places.Values, place => Assert.InRange(MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Z)), 0, Town + 10));
    }

    /// <summary>
    /// The place is taken from the car's scene object and not from its entity, so it must have one.
    /// The query for the cars therefore asks for SceneObjectRef as well.
    /// </summary>
    static Vector3 Place(Entity car) => DefaultWorldUtils.EntityManager.Read<SceneObjectRef>(car).GetValue()!.Transform.Position;

    void Start(GeneralSettingDataSimulation settings)
    {
        host.Load("Town", scene => bootstrap = Author(scene, settings));
        // The handler is added after loading, as `roads` is null before, and ahead of the first
        // step, so that the event isn't missed.
        roads.OnInitialized += () => roads.AddSegmentsSync(RawRoadBuild.Run(new RawRoadSettings { ObjectPoolSize = 0 }, Blocks()));
        // The limit of 500 steps, or 10 seconds, ends a start that hangs. Nothing is thrown then,
        // so a test has to check the progress or the cars itself.
        for (var frame = 0; frame < 500 && bootstrap.Progress < 1; frame++)
            host.Step(0.02f);
    }

    /// <summary>Four blocks of houses, with streets round and between them.</summary>
    static List<RoadSceneUtils.RawPathData> Blocks()
    {
        var streets = new List<RoadSceneUtils.RawPathData>();
        // The loop runs for -110, 0 and 110 and adds one street along each axis, six in all. They
        // cross at nine points and enclose the four blocks.
        for (var at = -Town; at <= Town; at += Town)
        {
            streets.Add(new([new(-Town, 0, at), new(Town, 0, at)]));
            streets.Add(new([new(at, 0, -Town), new(at, 0, Town)]));
        }
        return streets;
    }

    SimulationBootstrap Author(Scene scene, GeneralSettingDataSimulation settings)
    {
        TestCity.AddPlayer(scene);
        roads = scene.Create("roads").Add<RuntimeRoadManagerCustom>();
        TestCity.AddGround(scene);

        var authored = scene.Create("EntitySubScene");
        var settingsInitializer = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = settings);
        var traffic = TestCity.AddTrafficSettings(authored, settingsInitializer, Cars);
        var hulls = TestCity.AddSedans(authored, traffic);
        TestCity.AddRoadConfigs(authored, visible: 160, most: 300);
        TestCity.AddTrafficConfigs(authored, settingsInitializer, traffic);
        // The settings, cars and configs are baked together and copied into the default world
        // before the bootstrap is created, so their entities are there when it starts.
        using (var baking = new SceneBaking(typeof(InitializerBase).Assembly))
        {
            baking.Bake(authored);
            DefaultWorldUtils.EntityManager.CopyFrom(baking.Finish());
        }

        var start = scene.Create("start");
        var core = start.Add<CoreSimulationSystemsInitializer>();
        var trafficInitializer = start.Add<TrafficInitializer>();
        // The installer links the objects made above, so the hulls, the traffic settings and both
        // initializers have to exist by now.
        start.Add<ManualSceneContext>(context => context.Installers.Add(start.Add<TrafficSimulationInstaller>(installer =>
        {
            installer.coreInstaller = start.Add<CityCoreInstaller>(c =>
            {
                c.citySettingsInitializer = settingsInitializer;
                c.coreSimulationInitializer = core;
            });
            installer.trafficCarPoolGlobal = hulls;
            installer.trafficSettings = traffic;
            installer.trafficInitializer = trafficInitializer;
        })));
        var made = start.Add<SimulationBootstrap>(b =>
        {
            b.autoBootstrap = true;
            b.networkStatusProvider = new NetworkStatusProvider { NetworkStatus = network };
        });
        // The settings come first and the traffic last, after the core and the city simulation.
        made.Initializers.AddRange(
            [
                settingsInitializer,
                core,
                start.Add<CitySimulationInitializer>(c => c.Construct(settings)),
                trafficInitializer
            ]);
        return made;
    }
}
