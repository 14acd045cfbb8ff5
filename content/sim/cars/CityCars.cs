using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>Describes all <see cref="CarKinds"/> to the simulation, as cars whose hulls drive by their own physics.</summary>
static class CityCars
{
    const float LightestDiesel = 2000; // kilograms; heavier cars have diesel engines
    const float LongestCar = 6; // metres; longer vehicles have calm drivers
    const float LongestLorry = 8; // metres; longer vehicles are buses

    /// <summary>Returns the models of the city's cars, in the order of <see cref="CarKinds.All"/>.</summary>
    public static VehicleDataCollection Models()
    {
        var models = NewModels();
        foreach (var kind in CarKinds.All)
            AddModel(models, kind, kind.Model.Name);
        return models;
    }

    /// <summary>Creates a collection without models, but with the sounds that most cars share.</summary>
    internal static VehicleDataCollection NewModels()
    {
        var models = new VehicleDataCollection { GearsMaxPitch = 1.5f, GearsMaxLoadSpeed = 90 };
        foreach (var (slot, sound) in CitySounds.Cars)
            models.SharedCarSoundData[slot] = sound;
        return models;
    }

    internal static void AddModel(VehicleDataCollection models, CarKind kind, string id)
    {
        models.AddData(id, id);
        if (kind.Mass >= LightestDiesel)
            MakeDiesel(models.GetDataByID(id)!);
    }

    /// <summary>
    /// Gives a vehicle the sound of a diesel engine. It turns more slowly than that of a car, and is loud even when it idles.
    /// </summary>
    internal static void MakeDiesel(VehicleData vehicle)
    {
        vehicle.SettingsType = VehicleDataCollection.SettingsType.CustomEngine | VehicleDataCollection.SettingsType.CustomSound;
        vehicle.CarSoundData = CitySounds.HeavyVehicles;
        vehicle.GearsMinPitch = 0.6f;
        vehicle.GearsMaxPitch = 1.15f;
        vehicle.GearsMaxLoadSpeed = 90;
        vehicle.MinVolume = 0.5f;
    }

    /// <summary>Gives a vehicle the sound of electric motors. It has no gears, and is almost silent while it stands.</summary>
    internal static void MakeElectric(VehicleData vehicle)
    {
        vehicle.SettingsType = VehicleDataCollection.SettingsType.CustomEngine | VehicleDataCollection.SettingsType.CustomSound;
        vehicle.CarSoundData = CitySounds.Trams;
        vehicle.GearCount = 1;
        vehicle.GearsMinPitch = 0.5f;
        vehicle.GearsMaxPitch = 1.5f;
        vehicle.GearsMaxLoadSpeed = 70;
        vehicle.MinVolume = 0.15f;
    }

    public static TrafficCarPoolPreset Preset() => new()
    {
        Name = "CityCars",
        TrafficEntityType = EntityType.HybridEntityScenePhysics,
        TemplateDatas = [.. CarKinds.All.Select((kind, i) => new CarTemplatePair
        {
            HullTemplate = CarHull.Templates[i],
            EntityTemplate = new Template(kind.Model.Name, o => Author(o, kind, kind.Model.Name)),
            Weight = kind.Weight,
        })],
    };

    /// <summary>Only buses are longer than the longest lorry.</summary>
    internal static bool IsBus(CarKind kind) => kind.Model.Body.Bounds.Size.Z > LongestLorry;

    public static void Author(SceneObject o, CarKind kind, string id)
    {
        o.Add<TrafficCarHybridSceneEntityAuthoring>(car => Describe(car, kind, id));
        o.Add<CarSoundAuthoring>();
        AddObstacle(o, kind.Model.Body.Bounds);
        o.Add<TrafficCarNpcObstacleOverride>(car => car.zOffset = LookoutOffset(kind.Model.Body.Bounds));
        if (kind.Model.Body.Bounds.Size.Z > LongestCar)
            o.Add<TrafficCustomBehaviorAuthoring>(CalmDriver);
        if (IsBus(kind))
            ObeyLightsFirst(o, kind.Model.Body.Bounds);
    }

    /// <summary>
    /// Makes a driver accelerate gently and never drive too fast. Cars measure their distance from middle to middle, so a long vehicle is
    /// nearer to the car ahead than its driver thinks.
    /// </summary>
    static void CalmDriver(TrafficCustomBehaviorAuthoring driver)
    {
        driver.accelerationRate = new(2, 5);
        driver.speedingRate = new(0.8f, 1);
        driver.idleInputDuration = Vector2.Zero;
    }

    /// <summary>Makes the driver obey a traffic light before steering for the waypoints behind it.</summary>
    static void ObeyLightsFirst(SceneObject o, Bounds body)
    {
        o.Add<TrafficCarNavigationOverride>(car =>
        {
            car.minDistanceToNewLight = body.Max.Z + 6;
            car.maxDistanceFromPreviousLight = 0.1f;
        });
        o.Add<TurnLeadAuthoring>(turns => turns.lead = TurnLeadOf(body));
    }

    /// <summary>
    /// Returns how far ahead a long vehicle steers in turns. With these values, a bus swings about equally far over the kerbs on both sides
    /// of a corner. If it turned left earlier, it would cut through the cars that wait in the street into which it turns.
    /// </summary>
    internal static TurnLead TurnLeadOf(Bounds body) => new() { Left = 0.66f * body.Max.Z, Right = 0.55f * body.Max.Z };

    /// <summary>
    /// Makes a car an obstacle for people who plan their routes on a navigation mesh: while it stands, it is cut out of the mesh.
    /// </summary>
    public static void AddObstacle(SceneObject o, Bounds body) => o.Add<NavMeshObstacleAuthoring>(obstacle =>
    {
        obstacle.Bounds = body;
        obstacle.carve = obstacle.carveOnlyStationary = true;
    });

    static void Describe(TrafficCarHybridSceneEntityAuthoring car, CarKind kind, string id)
    {
        car.customID = true;
        car.id = id;
        car.carType = CarType.Traffic;
        car.factionType = FactionType.City;
        car.trafficGroup = GroupOf(kind.Model.Body.Bounds.Size.Z);
        car.SetCustomBounds(kind.Model.Body.Bounds, setCustomType: true);
    }

    /// <summary>The traffic group of vehicles that are longer than a parking place, so that they never try to park.</summary>
    public const TrafficGroupType LongVehicles = TrafficGroupType.RoadService;

    /// <param name="length">Length in metres, including the trailer.</param>
    public static TrafficGroupType GroupOf(float length) =>
        length > TownParking.PlaceSize.Z + 0.5f ? LongVehicles : TrafficGroupType.Default;

    /// <summary>
    /// Returns how far before its middle a car starts to look for people, in metres. Drivers look ahead for 8 m from a point near the rear.
    /// In a bus, these 8 m would end inside the bus. With this offset, all drivers see as far ahead of their bumper as in a car of 4.4 m.
    /// </summary>
    public static float LookoutOffset(Bounds body) => MathF.Max(0, body.Center.Z + 1.8f * body.Extents.Z - 4);
}
