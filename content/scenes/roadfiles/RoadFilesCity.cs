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
    /// <summary>
    /// Elsewhere, people appear only at nodes out of view. Here they appear at all nodes, so the number for each node is lower: the same as
    /// at the start.
    /// </summary>
    static readonly CityReach reach =
        new(Visible: 400, Farthest: 550, Cars: 40, CarsAtOnce: 4) { PeopleForEachNode = PeopleValues.FirstForEachNode };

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

        var city = new LateRoadsCity(
            services,
            TrafficValues.Features(hasStreetLife: true),
            reach,
            CityCars.Models(),
            CityCars.Preset());
        // A car that comes to the end of a street whose continuation was removed would otherwise wait there for ever.
        city.Authored.Get<TrafficNavConfigAuthoring>()!.Config =
            TrafficValues.Navigation with { NoDestinationReact = NoDestinationReactType.DestroyVehicle };
        LetTrafficAppearInView(city.Authored.Get<CitySpawnConfigAuthoring>()!);
        var people = city.AddPeople(PeopleValues.Crosswalks);
        city.Start<LateRoadsBootstrap>(people, b => b.areRoadsThere = () => quarters.IsDone);
    }

    /// <summary>Lets cars and people appear in view, because the camera sees the whole town and new streets need traffic.</summary>
    static void LetTrafficAppearInView(CitySpawnConfigAuthoring places) =>
        places.trafficSpawnStateNode = places.pedestrianSpawnStateNode = CullState.InViewOfCamera;
}
