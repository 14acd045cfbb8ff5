using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Content;

/// <summary>Cars and people for a town that has been finished, as lively as <see cref="DriveCity"/>.</summary>
static class TownCity
{
    /// <summary>The whole of a small town lives at once, and all of it is drawn.</summary>
    static readonly DriveReach everywhere = new(Visible: 350, Most: 500, Cars: 30, CarsAtOnce: 4);

    const int People = 120;

    /// <param name="centre">What goes round in the town: the eye, or a player.</param>
    /// <param name="forEachNode">How many people there are at first, for each of their nodes.</param>
    /// <param name="settings">What the people are and how they get round cars; null for those of the drive.</param>
    /// <param name="type">With any but the drive's own, entities do it all, and light posts can be knocked over.</param>
    public static SimulationBootstrap Add(Town town, SceneObject centre, DriveReach? reach = null, PedestrianSettingsConfig? settings = null,
        float forEachNode = 0.4f, EntityType type = EntityType.HybridEntityScenePhysics)
    {
        var scene = town.Root.Scene;
        centre.Add<CopyTransformFromSceneObjectAuthoring>();
        centre.Add<CullPointRuntimeAuthoring>();
        centre.Add<RuntimeEntityAuthoring>();

        var services = scene.Create("City services");
        var worlds = services.Add<EntityWorldService>();
        services.Add<RuntimeHybridEntityService>();
        var lights = services.Add<TrafficLightHybridService>(l =>
        {
            l.isActive = true;
            l.registerLightStates = true;
        });

        var authored = scene.Create("EntitySubScene");
        var features = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = Features(type));
        lights.citySettingsInitializer = features;
        var traffic = DriveCity.AddTraffic(authored, features, reach ?? everywhere);
        traffic.trafficCarSettingsConfig!.EntityType = type;
        var models = type.IsScene() ? CityCars.Models() : EntityCars.Models();
        var cars = type.IsScene() ? CityCars.Preset() : EntityCars.Preset(type);
        LineVehicles.AddTo(models, cars);
        foreach (var (vehicle, line) in town.Lines) line.vehicleModel = models.GetCarModelIndexByID(vehicle);
        var hulls = DriveCity.AddCars(authored, traffic, models, cars);
        TrafficConfigs.Add(authored, features, traffic);
        authored.Get<TrafficParkingConfigAuthoring>()!.Config = new() { ParkingIdleType = ParkingIdleType.TempIdleAndStart, IdleDuration = new(15, 60) };
        authored.Add<PedestrianBenchConfigAuthoring>();
        authored.Add<TrafficPublicSpawnerSettingsAuthoring>();
        var people = PeopleOfDrive.Author(authored, features, settings);
        TownNavigation.Author(authored, people, traffic);
        people.pedestrianSpawnerConfig!.minPedestrianCount = People;
        var sounds = SoundOfDrive.Author(authored);
        TownBarriers.Author(authored);
        if (type.IsScene()) DriveCity.Bake(authored, town.Roads.Object);
        else
        {
            var loose = LooseProps.TakeFrom(town);
            DriveCity.Bake(authored, town.Roads.Object, loose);
            loose.DestroyNow();
        }

        var start = DriveCity.AddStart<SimulationBootstrap>(scene, worlds, features, traffic, hulls);
        TownNavigation.AddTo(start.Object);
        PeopleOfDrive.AddTo(start.Object, people, forEachNode);
        SoundOfDrive.AddTo(start.Object, sounds);
        town.Barriers.Connect(services, authored, start.Object);
        if (!type.IsScene()) LooseProps.AddTo(start.Object, services);
        return start;
    }

    static GeneralSettingDataSimulation Features(EntityType type)
    {
        var features = TrafficValues.Features(hasStreetLife: true);
        features.BenchSystemSupport = true;
        features.ChangeLaneSupport = true;
        features.TrafficParkingSupport = true;
        features.TrafficPublicSupport = true;
        features.TrainSupport = !type.IsScene();
        features.WorldSimulationType = type.IsScene() ? WorldSimulationType.HybridScene : WorldSimulationType.Kelvo;
        return features;
    }
}
