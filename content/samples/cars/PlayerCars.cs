using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using EntityType = Streethaul.Sim.Traffic.EntityType;

namespace Streethaul.Content.Samples;

/// <summary>
/// The cars that the player can take from the traffic, or start in. They share their model numbers with the traffic's cars.
/// </summary>
static class PlayerCars
{
    static readonly VehicleModel[] models =
    [
        CarModels.Sedan, CarModels.Hatchback, CarModels.Estate, CarModels.Taxi, CarModels.Pickup, VanModel.Van
    ];

    /// <summary>Returns the number of the first car with this model, in any colour.</summary>
    public static int FindModel(VehicleDataHolder models, VehicleModel model) =>
        Array.FindIndex(models.VehicleDataCollection!.Options, name => name.StartsWith(model.Name, StringComparison.Ordinal));

    /// <summary>Adds the cars that are baked into entities. This has to be called before the city is baked.</summary>
    /// <param name="authored">The object that has the city's car models.</param>
    public static PlayerCarTemplateAuthoring Author(SceneObject authored, CitySettingsInitializerBase settings, EntityType type)
    {
        authored.Add<PlayerInteractCarStateAuthoring>();
        return authored.Add<PlayerCarTemplateAuthoring>(cars =>
        {
            cars.citySettingsInitializer = settings;
            cars.vehicleDataHolder = authored.Get<VehicleDataHolder>();
            cars.playerCarPoolPreset = type.IsScene() ? SceneCars() : EntityCars.PresetFor(type, models, AuthorEntity, AddPlayerParts);
        });
    }

    /// <summary>Adds the pool of the cars' hulls, and the service that spawns them.</summary>
    public static PlayerCarSpawner AddTo(SceneObject services, PlayerCarTemplateAuthoring cars)
    {
        services.Add<PlayerCarPool>(pool =>
        {
            pool.vehicleDataHolder = cars.vehicleDataHolder;
            pool.trafficCarPoolPreset = cars.playerCarPoolPreset;
            pool.distanceToBody = 0.5f;
        });
        return services.Add<PlayerCarSpawner>(spawner => spawner.vehicleDataHolder = cars.vehicleDataHolder);
    }

    static TrafficCarPoolPreset SceneCars() => new()
    {
        Name = "PlayerCars",
        TrafficEntityType = EntityType.HybridEntityScenePhysics,
        TemplateDatas = [.. models.Select(CarKinds.Of).Select(kind => new CarTemplatePair
        {
            EntityTemplate = new Template(kind.Model.Name, o => Author(o, kind)),
            HullTemplate = new Template(kind.Model.Name, o => AddSceneHull(o, kind)),
        })],
    };

    static void Author(SceneObject o, CarKind kind)
    {
        o.Layer = Layers.Traffic;
        o.Add<PlayerCarHybridSceneAuthoring>(car =>
        {
            car.id = kind.Model.Name;
            car.SetCustomBounds(kind.Model.Body.Bounds, setCustomType: true);
        });
        o.Add<CarSoundAuthoring>();
        CityCars.AddObstacle(o, kind.Model.Body.Bounds);
    }

    static void AuthorEntity(SceneObject o, CarKind kind, string id)
    {
        o.Add<PlayerCarEntityAuthoring>(car =>
        {
            car.customID = true;
            car.id = id;
            car.SetCustomBounds(kind.Model.Body.Bounds, setCustomType: true);
        });
        o.Add<HealthAuthoring>(health => health.maxHp = StartingHealth.Car);
        o.Add<CarSoundAuthoring>();
    }

    static void AddSceneHull(SceneObject o, CarKind kind)
    {
        o.Add<PlayerHybridInputControl>();
        CarHull.AddBody(o, kind, PaintsInTurn.Next(o.Scene.Host, kind));
        o.Layer = Layers.Vaduv; // on this layer, other drivers see the car as an obstacle
        o.Add<HybridCarHealth>(h =>
        {
            h.maxHp = StartingHealth.Car;
            h.factionType = FactionType.Player;
        });
        DamagedCars.AddEffects(o);
        AddPlayerParts(o, kind.Model);
    }

    static void AddPlayerParts(SceneObject o, VehicleModel model)
    {
        o.Add<CarReferences>();
        CarSeats.Add(o, model);
        o.Add<PlayerNpcCarBehaviour>();
        o.Add<PlayerActor>(actor => actor.CurrentActorType = PlayerActorType.Car);
    }
}
