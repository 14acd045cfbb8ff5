using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Content.Samples;

/// <summary>Adds cars and pedestrians to the old town. Its roads are generated while the city already runs.</summary>
static class OldTownCity
{
    const EntityType Type = EntityType.PureEntityCustomPhysics;

    /// <summary>The town has no traffic lights.</summary>
    static readonly RawRoadSettings roads = StreetRoads.Settings with
    {
        FindIntersectionPoints = true,
        LightStateContainer = new SharedLightStateContainer { lightCount = 0 },
        StraightRoadSpeedLimit = 30,
        StraightSpeedLimit = 25,
    };

    /// <summary>
    /// Everybody stays in the town, however far the camera flies away. Otherwise all would return to the only corner out of view, and crowd
    /// there.
    /// </summary>
    static readonly CityReach reach = CityReach.WholeTown(cars: 40) with { Farthest = 10_000 };

    /// <param name="addFurniture">Is called with the lanes once they are there.</param>
    public static void Add(Scene scene, SceneObject centre, Action<IEnumerable<IReadOnlyList<Vector3>>> addFurniture)
    {
        CityServices.AddCentre(centre);
        var services = CityServices.Add(scene);
        services.Object.Add<RuntimeRoadManagerCustom>();
        services.Object.Add<RuntimeRawSceneManager>(m =>
        {
            m.settings = roads;
            m.finish = (pieces, streets) =>
            {
                Walkways.KeepOffLanes(pieces, streets);
                addFurniture(pieces.SelectMany(static piece => piece.AllPaths).Select(static path => path.Waypoints));
            };
        });

        var features = TrafficValues.Features(hasStreetLife: true);
        features.WorldSimulationType = WorldSimulationType.Kelvo;
        features.TrailerSupport = true;
        var city = new LateRoadsCity(services, features, reach, EntityCars.Models(), EntityCars.Preset(Type));
        city.Traffic.trafficCarSettingsConfig!.EntityType = Type;
        WheeledNavigation.Add(city.Authored, services.Object);
        var people = city.AddPeople(PeopleValues.Crosswalks);
        AddPlainCars(city.Authored, VehicleOwnerType.Traffic, hasInput: false);
        AddPlainCars(city.Authored, VehicleOwnerType.Player, hasInput: true);
        var world = DefaultWorldHolder.Of(scene.Host);
        city.Start<LateRoadsBootstrap>(people, b => b.areRoadsThere = () => AreRoadsThere(world), hasSounds: false);
    }

    static void AddPlainCars(SceneObject authored, VehicleOwnerType owner, bool hasInput) =>
        authored.Scene.Create($"Plain cars for {owner}", authored).Add<VehicleCollectionBakerRef>(c =>
        {
            c.vehicleDataHolder = authored.Get<VehicleDataHolder>();
            c.presets[owner] = EntityCars.Preset(Type);
            c.hasInput = hasInput;
        });

    /// <summary>
    /// Whether the roads are there, for which the first cars have to wait. Later ones only appear where the player doesn't see them, so the
    /// streets would fill slowly.
    /// </summary>
    static bool AreRoadsThere(EntityWorld world) =>
        RuntimeRoadManagerCustom.Instance is { Init: true, InProgress: false }
        && !world.Entities.Query().Present<TrafficNodeComponent>().IsEmpty;
}
