using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>Cars and people for streets that are added while the city runs.</summary>
static class RoadFilesCity
{
    static readonly DriveReach reach = new(Visible: 400, Most: 550, Cars: 40, CarsAtOnce: 4);

    /// <summary>There are no traffic lights. Ends of streets stay open, as the street of another file may continue there.</summary>
    static readonly RawRoadSettings roads = new()
    {
        LightStateContainer = new SharedLightStateContainer { lightCount = 0 },
        DeadEndType = DeadEndType.Default,
    };

    public static void Add(Scene scene, SceneObject centre, QuartersOnRequest quarters)
    {
        CityServices.AddCentre(centre);
        var services = CityServices.Add(scene);
        services.Object.Add<RuntimeRoadManagerCustom>();
        services.Object.Add<RuntimeRawSceneManager>(m => m.settings = roads);

        var authored = scene.Create("EntitySubScene");
        var features = authored.Add<CitySettingsSimulationInitializer>(s => s.Settings = TrafficValues.Features(hasStreetLife: true));
        var traffic = DriveCity.AddTraffic(authored, features, reach);
        var hulls = DriveCity.AddCars(authored, traffic, CityCars.Models(), CityCars.Preset());
        TrafficConfigs.Add(authored, features, traffic);
        authored.Add<PedestrianCrosswalkConfigAuthoring>(c => c.Config = PeopleValues.Crosswalks);
        // A car that comes to the end of a street whose continuation was removed would otherwise wait there for ever.
        authored.Get<TrafficNavConfigAuthoring>()!.Config =
            TrafficValues.Navigation with { NoDestinationReact = NoDestinationReactType.DestroyVehicle };
        LetTrafficAppearInView(authored.Get<CitySpawnConfigAuthoring>()!);
        var people = PeopleOfDrive.Author(authored, features);
        var sounds = SoundOfDrive.Author(authored);
        DriveCity.Bake(authored);
        var start = DriveCity.AddStart<LateRoadsBootstrap>(
            services,
            features,
            traffic,
            hulls,
            b => b.areRoadsThere = () => quarters.IsDone);
        PeopleOfDrive.AddTo(start.Object, people);
        SoundOfDrive.AddTo(start.Object, sounds);
    }

    /// <summary>Lets cars and people appear in view, because the camera sees the whole town and new streets need traffic.</summary>
    static void LetTrafficAppearInView(CitySpawnConfigAuthoring places) =>
        places.trafficSpawnStateNode = places.pedestrianSpawnStateNode = CullState.InViewOfCamera;
}
