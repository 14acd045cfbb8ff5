using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using CullState = Streethaul.Sim.Culling.CullState;

namespace Streethaul.Content.Samples;

/// <summary>Adds traffic and pedestrians to roads that are laid while the city runs.</summary>
static class TileCity
{
    // For a map full of roads. At first there are fewer, because there are few roads.
    const int MostCars = 300;
    const int MostPeople = 600;

    // With more, neighbouring junctions fill up, and the traffic comes to a standstill.
    const float CarsForEachNode = 0.85f;
    const float PeopleForEachNode = 0.8f;

    /// <summary>The whole map is simulated and drawn at once.</summary>
    static readonly CityReach everywhere = new(Visible: 600, Farthest: 800, MostCars, CarsAtOnce: 2);

    public static SimulationBootstrap Add(Scene scene, SceneObject centre)
    {
        scene.Host.ServiceOrNew<TrafficGroupMaskSettings>(); // opens the streets to lorries
        CityServices.AddCentre(centre);
        var services = CityServices.Add(scene);
        services.Object.Add<RuntimeRoadManager>();

        var features = TrafficValues.Features(hasStreetLife: true);
        features.BenchSystemSupport = true;
        features.ChangeLaneSupport = true;
        features.TrafficParkingSupport = true;
        var cars = CityCars.Preset();
        cars.TemplateDatas.RemoveAll(car => car?.EntityTemplate?.Name == BusModel.Bus.Name); // a tile is too small for a bus to turn
        var city = new LateRoadsCity(services, features, everywhere, CityCars.Models(), cars);
        city.Traffic.trafficCarSpawnerConfig!.maxCarsPerNode = CarsForEachNode;
        var authored = city.Authored;
        TrafficConfigs.AddEngines(authored);
        authored.Get<TrafficParkingConfigAuthoring>()!.Config =
            TrafficValues.Parking with { ParkingIdleType = ParkingIdleType.TempIdleAndStart, IdleDuration = new(15, 60) };

        authored.Get<TrafficNavConfigAuthoring>()!.Config = TrafficValues.Navigation with
        {
            MinDistanceToNewLight = 9.5f, // crosswalks lie across the nodes, and cars have to stop in front of them
            NoDestinationReact = NoDestinationReactType.DestroyVehicle, // a car that waited at the end of a road would block all others
        };

        // Cars and pedestrians have to spawn in view, because no place is out of view.
        var places = authored.Get<CitySpawnConfigAuthoring>()!;
        places.trafficSpawnStateNode = places.pedestrianSpawnStateNode = CullState.InViewOfCamera;

        var people = city.AddPeople(PeopleValues.Crosswalks);
        authored.Add<PedestrianBenchConfigAuthoring>();
        TownNavigation.Author(authored, people, city.Traffic);
        people.pedestrianSpawnerConfig!.minPedestrianCount = MostPeople;
        people.pedestrianSpawnerConfig.maxPedestrianPerNode = PeopleForEachNode;

        var start = city.Start<LateRoadsBootstrap>(
            people,
            static b => b.areRoadsThere = static () => RuntimeRoadManager.Instance is { Init: true },
            PeopleForEachNode);
        TownNavigation.AddTo(start.Object);
        return start;
    }
}
