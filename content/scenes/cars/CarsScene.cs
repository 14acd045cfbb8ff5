using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>
/// A few blocks full of cars of one entity type. Only those near the middle crossing are in view, so one can watch how a car changes hands
/// on its way there and back.
/// </summary>
static class CarsScene
{
    const int Cars = 40;

    /// <summary>Metres.</summary>
    public const float VisibleDistance = 60;
    const float MaxDistance = 400;

    public static SimulationBootstrap Fill(Scene scene, EntityType type)
    {
        CarsTown.Show(scene);
        var services = scene.Create("City services");
        var worlds = services.Add<EntityWorldService>();
        services.Add<RuntimeHybridEntityService>();
        var roads = services.Add<RuntimeRoadManagerCustom>();
        roads.OnInitialized += () => roads.AddSegmentsSync(CarsTown.Roads());
        scene.Create("Middle").Add<CopyTransformFromSceneObjectAuthoring>().Object.Add<CullPointRuntimeAuthoring>().Object.Add<RuntimeEntityAuthoring>();

        var authored = scene.Create("EntitySubScene");
        var settings = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = Features(type));
        var traffic = authored.Add<TrafficSettings>(t =>
        {
            t.citySettingsInitializer = settings;
            t.trafficCarSpawnerConfig = new TrafficCarSpawnerConfig { preferableCount = Cars };
            t.trafficCarSettingsConfig = TrafficValues.Cars;
            t.trafficCarSettingsConfig.EntityType = type;
        });
        authored.Add<CullConfigAuthoring>(c => c.cullConfig = new CullConfig { visibleDistance = VisibleDistance, maxDistance = MaxDistance, ignoreY = true });
        var hulls = DriveCity.AddCars(authored, traffic, type.IsScene() ? SceneCars.Models() : EntityCars.Models(), type.IsScene() ? SceneCars.Preset() : EntityCars.Preset(type));
        TrafficConfigs.Add(authored, settings, traffic);
        if (type.IsCustomPhysics())
            authored.Get<TrafficNavConfigAuthoring>()!.Config = TrafficValues.Navigation with { MinDistanceToTargetRouteNode = WheelsOnRays.WaypointReach };
        DriveCity.Bake(authored);
        return DriveCity.AddStart<SimulationBootstrap>(scene, worlds, settings, traffic, hulls);
    }

    static GeneralSettingDataSimulation Features(EntityType type)
    {
        var features = TrafficValues.Features(hasStreetLife: true);
        features.HasPedestrian = false;
        features.TrailerSupport = true;
        features.WorldSimulationType = type.IsScene() ? WorldSimulationType.HybridScene : WorldSimulationType.Kelvo;
        return features;
    }
}
