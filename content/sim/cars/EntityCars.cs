using Streethaul.Sim;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Content;

/// <summary>
/// The city's cars for the entity types without scene physics: with wheel physics, as boxes that follow their lane, or without a body.
/// </summary>
static class EntityCars
{
    /// <summary>
    /// All cars that are created from one template have the same colour. So each kind has up to this many templates with different colours.
    /// </summary>
    const int MostColors = 3;

    /// <summary>Distance in metres from the ground to the underside of the collider.</summary>
    const float Clearance = 0.3f;

    /// <param name="Weight">How often the car is spawned, relative to the others.</param>
    record struct Painted(CarKind Kind, int Color, float Weight, TowedTrailer? Trailer = null)
    {
        public readonly string Id => $"{Kind.Model.Name}{Color}{Trailer?.Name}";

        /// <summary>Each kind starts with a different colour. Otherwise all cars of a town would share the same three colours.</summary>
        public readonly PropertyBlock Paint => Kind.PaintFor(Kind.Number + Color * Math.Max(1, Kind.Colors.Length / MostColors));
    }

    /// <summary>Cars with trailers. They need wheel physics.</summary>
    static readonly Painted[] towing =
        [new(CarKinds.Of(CarModels.Pickup), 1, 8, TowedTrailer.Small), new(CarKinds.Of(LorryModel.BoxLorry), 2, 5, TowedTrailer.Long)];

    static IEnumerable<Painted> Single =>
        from kind in CarKinds.All
        let colors = Math.Min(kind.Colors.Length, MostColors)
        from color in Enumerable.Range(0, colors)
        select new Painted(kind, color, kind.Weight / colors);

    public static VehicleDataCollection Models()
    {
        var models = CityCars.NewModels();
        foreach (var car in Single.Concat(towing))
            CityCars.AddModel(models, car.Kind, car.Id);
        return models;
    }

    /// <param name="hasTrailers">Whether the city has the systems that move trailers.</param>
    public static TrafficCarPoolPreset Preset(EntityType type, bool hasTrailers = true) => new()
    {
        Name = $"{type}Cars",
        TrafficEntityType = type,
        TemplateDatas = [.. (hasTrailers && type == EntityType.PureEntityCustomPhysics
            ? Single.Concat(towing)
            : Single).Select(car => new CarTemplatePair
        {
            Weight = car.Weight,
            EntityTemplate = new Template(car.Id, o => Author(o, type, car)),
            HullTemplate = type.IsHybrid() ? new Template(car.Id, o => AddBody(o, car)) : null,
        })],
    };

    /// <summary>Returns the same cars for a caller that adds its own driving and seats.</summary>
    /// <param name="author">Adds driving to the entity's template. The last argument is the id of the car.</param>
    /// <param name="complete">Adds everything but the visible body to the hull's template.</param>
    public static TrafficCarPoolPreset PresetFor(
        EntityType type,
        IEnumerable<VehicleModel> models,
        Action<SceneObject, CarKind, string> author,
        Action<SceneObject, VehicleModel> complete)
    {
        var cars =
            from car in Single.Concat(towing) // a player who takes a car with a trailer gets the trailer too
            where models.Contains(car.Kind.Model)
            select new CarTemplatePair { EntityTemplate = Entity(car), HullTemplate = Hull(car) };
        return new TrafficCarPoolPreset { Name = "PlayerCars", TrafficEntityType = type, TemplateDatas = [.. cars] };

        Template Entity(Painted car) => new(car.Id, o =>
        {
            o.Layer = Layers.Traffic;
            author(o, car.Kind, car.Id);
            AddChassis(o, type, car.Kind);
        });

        Template Hull(Painted car) => new(car.Id, o =>
        {
            AddBody(o, car);
            complete(o, car.Kind.Model);
        });
    }

    static MeshRenderer AddBody(SceneObject o, Painted car)
    {
        var shown = Parts.AddMesh(o, car.Kind.Model.Body, CityMaterials.Plain).Get<MeshRenderer>()!;
        shown.Properties = car.Paint;
        return shown;
    }

    /// <summary>Adds a bus of a public line, without its seats.</summary>
    public static void AuthorBus(SceneObject o, EntityType type) => Author(o, type, new(CarKinds.Of(BusModel.Bus), 0, 0));

    static void Author(SceneObject o, EntityType type, Painted painted)
    {
        var kind = painted.Kind;
        o.Layer = Layers.Traffic;
        o.Add<TrafficCarEntityAuthoring>(car =>
        {
            car.customID = true;
            car.id = painted.Id;
            car.carType = CarType.Traffic;
            car.factionType = FactionType.City;
            car.trafficGroup = CityCars.GroupOf(kind.Model.Body.Bounds.Size.Z + (painted.Trailer?.Length ?? 0));
            car.SetCustomBounds(kind.Model.Body.Bounds, setCustomType: true);
            if (!type.IsHybrid())
                car.hullMeshRenderer = AddBody(o, painted);
        });
        o.Add<CarSoundAuthoring>();
        o.Add<TrafficCarNpcObstacleOverride>(car => car.zOffset = CityCars.LookoutOffset(kind.Model.Body.Bounds));
        CityCars.AddObstacle(o, kind.Model.Body.Bounds);
        AddChassis(o, type, kind);
        painted.Trailer?.Author(o, kind);
        if (kind.Model != BusModel.Bus)
            return;
        AddPieces(o);
        if (type.IsCustomPhysics())
            TurnInEarly(o);
    }

    /// <summary>
    /// Makes a bus with wheel physics turn in early: its driver sits far ahead of its middle, so otherwise the front would swing out into
    /// the oncoming lane.
    /// </summary>
    static void TurnInEarly(SceneObject o) => o.Add<TrafficCarNavigationOverride>(bus =>
    {
        bus.minDistanceToTargetRouteNode = 7;
        bus.maxDistanceFromPreviousLight = 0.1f; // the same as for all other cars
    });

    /// <summary>
    /// Splits a bus into several parts for the cars behind it. While its front is round a corner, they still have to see its rear.
    /// </summary>
    static void AddPieces(SceneObject o) => o.Add<TrafficLongVehicleAuthoring>(bus =>
    {
        bus.carEntityAuthoring = o.Get<CarEntityAuthoringBase>();
        bus.subEntitiesCount = 3;
        bus.subEntityLength = 4;
    });

    /// <summary>Adds the collider, the body and the wheels of a car.</summary>
    public static void AddChassis(SceneObject o, EntityType type, CarKind kind)
    {
        AddBox(o, type, kind);
        if (type.IsCustomPhysics())
            RaycastWheels.Add(o, kind);
        else
            AddTurningWheels(o, kind);
    }

    /// <summary>
    /// Adds the collider and the body of a car. Without wheel physics, its box lies on the ground and slides without friction.
    /// </summary>
    static void AddBox(SceneObject o, EntityType type, CarKind kind)
    {
        var size = kind.Model.Body.Bounds;
        var bottom = type.IsCustomPhysics() ? Clearance : 0;
        Parts.AddBox(
            o,
            Bounds.FromMinMax(size.Min with { X = -kind.Model.HalfWidth, Y = bottom }, size.Max with { X = kind.Model.HalfWidth }));
        o.Add<Body>(body =>
        {
            body.Mass = kind.Mass;
            body.CenterOfMass = new(0, 0.24f * size.Max.Y, kind.Model.Axles.Average());
            body.Friction = type.IsCustomPhysics() ? 0.2f : 0;
        });
    }

    static void AddTurningWheels(SceneObject o, CarKind kind) => o.Add<CarWheelAuthoring>(wheels =>
    {
        wheels.wheelBase = kind.Model.WheelRadius;
        foreach (var wheel in ShownCar.AddWheels(o, kind.Model))
        {
            wheels.AddWheel(wheel.Object);
            if (wheels.allWheels.Count <= 2)
                wheels.AddSteeringWheel(wheel.Object);
        }
    });
}
