using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using CullState = Streethaul.Sim.Culling.CullState;

namespace Streethaul.Content.Samples;

/// <summary>Cars and people for roads that are laid while the city runs.</summary>
static class TileCity
{
    /// <summary>As many as the whole map can hold. There are fewer at first, since there are few roads.</summary>
    const int Cars = 300, People = 600;

    /// <summary>With more, crossroads side by side fill up, and nobody gets on.</summary>
    const float CarsForEachNode = 0.85f, PeopleForEachNode = 0.8f;

    /// <summary>All of the map lives at once.</summary>
    static readonly DriveReach everywhere = new(Visible: 600, Most: 800, Cars, CarsAtOnce: 2);

    public static SimulationBootstrap Add(Scene scene, SceneObject centre)
    {
        var services = CityServices.Add(scene, centre, out var worlds);
        services.Add<RuntimeRoadManager>();
        var lights = services.Add<TrafficLightHybridService>(l => l.isActive = l.registerLightStates = true);

        var authored = scene.Create("EntitySubScene");
        var features = authored.Add<CitySettingsSimulationInitializer>(s =>
        {
            s.Settings = TrafficValues.Features(hasStreetLife: true);
            s.Settings.BenchSystemSupport = true;
            s.Settings.ChangeLaneSupport = true;
            s.Settings.TrafficParkingSupport = true;
        });
        lights.citySettingsInitializer = features;
        var traffic = DriveCity.AddTraffic(authored, features, everywhere);
        traffic.trafficCarSpawnerConfig!.maxCarsPerNode = CarsForEachNode;
        var cars = CityCars.Preset();
        cars.TemplateDatas.RemoveAll(car => car.EntityTemplate!.Name == BusModel.Bus.Name); // it needs more room to turn than a tile has
        var hulls = DriveCity.AddCars(authored, traffic, CityCars.Models(), cars);
        TrafficConfigs.Add(authored, features, traffic);
        TrafficConfigs.AddEngines(authored);
        authored.Add<PedestrianCrosswalkConfigAuthoring>(c => c.Config = PeopleValues.Crossings);
        authored.Get<TrafficParkingConfigAuthoring>()!.Config =
            new() { ParkingIdleType = ParkingIdleType.TempIdleAndStart, IdleDuration = new(15, 60) };

        authored.Get<TrafficNavConfigAuthoring>()!.Config = TrafficValues.Navigation with
        {
            MinDistanceToNewLight = 9.5f, // crossings lie across the nodes, and cars have to stop before them
            NoDestinationReact = NoDestinationReactType.DestroyVehicle, // cars that wait for an open road to go on would block all others
        };
        // Crossroads side by side are soon full of cars that block each other, and all of them are in view.
        authored.Get<TrafficAntistuckConfigAuthoring>()!.Config = TrafficValues.Stuck with { CullOutOfTheCameraOnly = false };

        // There is no place out of sight from which they could come.
        var places = authored.Get<CitySpawnConfigAuthoring>()!;
        places.trafficSpawnStateNode = places.pedestrianSpawnStateNode = CullState.InViewOfCamera;

        var people = PeopleOfDrive.Author(authored, features);
        authored.Add<PedestrianBenchConfigAuthoring>();
        TownNavigation.Author(authored, people, traffic);
        people.pedestrianSpawnerConfig!.minPedestrianCount = People;
        people.pedestrianSpawnerConfig.maxPedestrianPerNode = PeopleForEachNode;
        var sounds = SoundOfDrive.Author(authored);
        DriveCity.Bake(authored);

        var start = DriveCity.AddStart<LateRoadsBootstrap>(scene, worlds, features, traffic, hulls,
            b => b.areRoadsThere = static () => RuntimeRoadManager.Instance is { Init: true });
        TownNavigation.AddTo(start.Object);
        PeopleOfDrive.AddTo(start.Object, people, PeopleForEachNode);
        SoundOfDrive.AddTo(start.Object, sounds);
        return start;
    }
}
