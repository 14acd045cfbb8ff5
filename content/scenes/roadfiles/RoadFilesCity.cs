using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>Cars and people for streets that come once the city runs.</summary>
static class RoadFilesCity
{
    static readonly DriveReach reach = new(Visible: 400, Most: 550, Cars: 40, CarsAtOnce: 4);

    /// <summary>Nobody has put up lights, and where a street ends the next file may go on.</summary>
    static readonly RawRoadSettings roads = new()
    {
        LightStateContainer = new SharedLightStateContainer { lightCount = 0 },
        DeadEndType = DeadEndType.Default,
    };

    public static void Add(Scene scene, SceneObject centre, QuartersOnRequest quarters)
    {
        var services = CityServices.Add(scene, centre, out var worlds);
        var lights = services.Add<TrafficLightHybridService>();
        services.Add<RuntimeRoadManagerCustom>();
        services.Add<RuntimeRawSceneManager>(m => m.settings = roads);

        var authored = scene.Create("EntitySubScene");
        var features = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = TrafficValues.Features(hasStreetLife: true));
        lights.citySettingsInitializer = features;
        var traffic = DriveCity.AddTraffic(authored, features, reach);
        var hulls = DriveCity.AddCars(authored, traffic, CityCars.Models(), CityCars.Preset());
        TrafficConfigs.Add(authored, features, traffic);
        authored.Add<PedestrianCrosswalkConfigAuthoring>(c => c.Config = PeopleValues.Crossings);
        // Who comes to the end of a street whose other half has gone would stand there for ever.
        authored.Get<TrafficNavConfigAuthoring>()!.Config =
            TrafficValues.Navigation with { NoDestinationReact = NoDestinationReactType.DestroyVehicle };
        LetNewOnesAppearInView(authored.Get<CitySpawnConfigAuthoring>()!);
        var people = PeopleOfDrive.Author(authored, features);
        var sounds = SoundOfDrive.Author(authored);
        DriveCity.Bake(authored);
        var start = DriveCity.AddStart<LateRoadsBootstrap>(
            scene,
            worlds,
            features,
            traffic,
            hulls,
            b => b.areRoadsThere = () => quarters.IsDone);
        PeopleOfDrive.AddTo(start.Object, people);
        SoundOfDrive.AddTo(start.Object, sounds);
    }

    /// <summary>There is nowhere else, and streets that come need some.</summary>
    static void LetNewOnesAppearInView(CitySpawnConfigAuthoring places) =>
        places.trafficSpawnStateNode = places.pedestrianSpawnStateNode = CullState.InViewOfCamera;
}
