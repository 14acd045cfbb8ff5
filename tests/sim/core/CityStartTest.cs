using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CityStartTest
{
    /// <summary>A scene is authored and baked as a game would do it, with a road but without cars to drive on it.</summary>
    [Theory]
    [InlineData(WorldSimulationType.HybridScene, true)]
    [InlineData(WorldSimulationType.Kelvo, true)]
    [InlineData(WorldSimulationType.HybridScene, false)]
    public void A_scene_starts_its_city_without_an_error(WorldSimulationType simulation, bool hasTraffic)
    {
        using var host = new Host();
        SimulationBootstrap bootstrap = null!;
        host.Load("Town", scene => bootstrap = Author(scene, new GeneralSettingDataSimulation { WorldSimulationType = simulation, HasTraffic = hasTraffic }));
        for (int frame = 0; frame < 500 && bootstrap.Progress < 1; frame++) host.Step(0.02f);

        Assert.Equal([], host.LogLines.Errors);
        Assert.Equal(1, bootstrap.Progress);
        Assert.Equal(hasTraffic, DefaultWorldUtils.DefaultWorld.Find<TrafficInputSystem>() is not null);
        Assert.Equal(hasTraffic, TrafficSpawnerSystem.IsInitialized);
    }

    static SimulationBootstrap Author(Scene scene, GeneralSettingDataSimulation settings)
    {
        scene.Create("player").Add<CopyTransformFromSceneObjectAuthoring>().Object.Add<CullPointRuntimeAuthoring>().Object.Add<RuntimeEntityAuthoring>();

        var authored = scene.Create("EntitySubScene");
        var settingsInitializer = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = settings);
        var traffic = authored.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = settingsInitializer;
            t.trafficCarSpawnerConfig = new TrafficCarSpawnerConfig();
            t.trafficCarSettingsConfig = new TrafficCarSettingsConfig();
        });
        AddCars(authored, traffic.EntityType);
        authored.Add<CullConfigAuthoring>(c => c.cullConfig = new CullConfig());
        authored.Add<CitySpawnConfigAuthoring>();
        authored.Add<RoadStatConfigAuthoring>();
        authored.Add<TrafficRoadConfigAuthoring>();
        authored.Add<PathGraphEntityAuthoring>();
        authored.Add<TrafficNavConfigAuthoring>();
        authored.Add<TrafficRailConfigAuthoring>();
        authored.Add<TrafficApproachConfigAuthoring>();
        authored.Add<TrafficObstacleConfigAuthoring>();
        authored.Add<TrafficNpcObstacleConfigAuthoring>();
        authored.Add<TrafficCollisionConfigAuthoring>();
        authored.Add<TrafficAvoidanceConfigAuthoring>();
        authored.Add<TrafficAntistuckConfigAuthoring>();
        authored.Add<TrafficParkingConfigAuthoring>();
        authored.Add<TrafficRaycastConfigAuthoring>();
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
            installer.trafficSettings = traffic;
            installer.trafficInitializer = trafficInitializer;
        })));
        var bootstrap = start.Add<SimulationBootstrap>(b => b.autoBootstrap = true);
        bootstrap.Initializers.AddRange(
            [settingsInitializer, start.Add<CoreSimulationSystemsInitializer>(), start.Add<CitySimulationInitializer>(), trafficInitializer]);
        return bootstrap;
    }

    static void AddCars(SceneObject authored, EntityType type)
    {
        var models = new VehicleDataCollection();
        models.AddData("Sedan", "sedan");
        var holder = authored.Add<VehicleDataHolder>(holder => holder.SetConfig(models));
        var sedan = new Template("sedan", car => car.Add<TrafficCarEntityAuthoring>(authoring =>
        {
            authoring.customID = true;
            authoring.id = "sedan";
            authoring.SetCustomBounds(new Bounds(new Vector3(0, 0.75f, 0), new Vector3(2, 1.5f, 4.4f)), setCustomType: true);
        }));
        authored.Add<TrafficEntityPoolBakerRef>(cars =>
        {
            cars.vehicleDataHolder = holder;
            cars.SetPreset(new TrafficCarPoolPreset { TemplateDatas = [new CarTemplatePair { Weight = 1, EntityTemplate = sedan }] }, type);
        });
    }
}
