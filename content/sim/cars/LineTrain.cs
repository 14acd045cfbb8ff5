using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>A train or a tram of several carriages, with a cab at each end.</summary>
/// <param name="Length">Distance in metres from the middle of one carriage to the middle of the next.</param>
/// <param name="Seats">Number of seats in each carriage.</param>
/// <param name="Door">Distance in metres from the middle of a carriage to each of its two doors.</param>
/// <param name="Mass">Mass of one carriage in kilograms.</param>
sealed record LineTrain(string Id, Mesh Cab, Mesh[] Middle, float Length, string Color, int Seats, float Door, float Mass)
{
    /// <summary>Gap in metres between two carriages. The bellows between them fill it.</summary>
    const float Gap = 0.7f;

    /// <summary>Distance in metres from the ground to the underside of the collider.</summary>
    const float Clearance = 0.4f;

    public static LineTrain Train { get; } = new(
        LineVehicles.Train,
        RailModels.TrainCab,
        [RailModels.TrainMiddle],
        RailModels.TrainLength,
        "d8442f",
        60, 4, 30_000);

    public static LineTrain Tram { get; } = new(LineVehicles.Tram, RailModels.TramCab, [], RailModels.TramLength, "e0b02c", 60, 2, 12_000);

    /// <summary>Length of the whole train in metres.</summary>
    public float WholeLength => (Middle.Length + 2) * Length;

    /// <summary>
    /// Distance in metres from the middle of the first carriage, which is the train's position, to the middle of the train.
    /// </summary>
    public float ToMiddle => (WholeLength - Length) / 2;

    readonly PropertyBlock paint = CreatePaint(Color);

    static PropertyBlock CreatePaint(string color)
    {
        var block = new PropertyBlock();
        block.SetColor("_Color", Engine.Color.Hex(color));
        return block;
    }

    /// <summary>The carriages behind the first.</summary>
    IEnumerable<(Mesh Body, float Yaw)> Wagons => [.. Middle.Select(static body => (body, 0f)), (Cab, 180)];

    /// <summary>Returns the templates of the train. Their weight is 0, so that trains spawn only on their line.</summary>
    public CarTemplatePair TemplateFor(EntityType type) => new()
    {
        Weight = 0,
        EntityTemplate = new Template(Id, o =>
        {
            AddCarriage(o, Cab, 0, type);
            o.Add<CarSoundAuthoring>();
            o.Add<TrafficParentWagonAuthoring>(train =>
            {
                train.wagonOffset = Gap;
                foreach (var (body, yaw) in Wagons)
                {
                    var wagon = AddWagon(o, train.Wagons.Count + 1);
                    AddCarriage(wagon, body, yaw, type);
                    wagon.Add<TrafficWagonAuthoring>();
                    train.Wagons.Add(wagon);
                }
            });
        }),
        HullTemplate = type.IsScene() ? new Template(Id, AddHulls) : null,
    };

    /// <summary>Adds hulls for a city whose cars are scene objects. They follow the rails.</summary>
    void AddHulls(SceneObject o)
    {
        AddHull(o, Cab, 0);
        o.Add<TrainRuntimeAuthoring>(train =>
        {
            train.WagonOffset = Gap;
            foreach (var (body, yaw) in Wagons)
            {
                var wagon = AddWagon(o, train.Wagons.Count + 1);
                AddHull(wagon, body, yaw);
                train.Wagons.Add(wagon.Add<TrainWagonRuntimeAuthoring>(w => w.Reset()));
                wagon.Add<TrainWagonSceneAdapter>(a => a.Reset());
            }
        });
    }

    SceneObject AddWagon(SceneObject train, int place) => Parts.AddChild(train, $"Wagon{place}", new(0, 0, -place * Length));

    Bounds WithoutBellows(Bounds body)
    {
        var end = (Length - Gap) / 2;
        return Bounds.FromMinMax(body.Min with { Z = -end }, body.Max with { Z = end });
    }

    /// <summary>
    /// Adds the body of a carriage. It is held by the rails, not by gravity. It ends well before the next carriage's body: otherwise the
    /// two would push each other out of curves.
    /// </summary>
    void AddBody(SceneObject o, Bounds shown)
    {
        var end = Length / 2 - Gap - 0.5f;
        Parts.AddBox(o, Bounds.FromMinMax(shown.Min with { Y = Clearance, Z = -end }, shown.Max with { Z = end }));
        o.Add<Body>(body =>
        {
            body.Mass = Mass;
            body.CenterOfMass = Vector3.UnitY;
            body.GravityFactor = 0;
            body.AngularDamping = 5;
        });
    }

    void AddHull(SceneObject o, Mesh body, float yaw)
    {
        Show(o, body, yaw);
        AddBody(o, body.Bounds);
        o.Get<Body>()!.IsKinematic = true;
        o.Add<PhysicsHybridEntityAdapter>(a => a.Reset());
    }

    void AddCarriage(SceneObject o, Mesh body, float yaw, EntityType type)
    {
        if (type.IsScene())
            o.Add<TrafficCarHybridSceneEntityAuthoring>(car => Describe(car, body));
        else
        {
            var renderer = Show(o, body, yaw);
            o.Add<TrafficCarEntityAuthoring>(car =>
            {
                Describe(car, body);
                car.hullMeshRenderer = renderer;
            });
            AddBody(o, body.Bounds);
        }
        LineVehicles.AddSeats(o, Seats, body.Bounds.Max.X, Door, -Door);
    }

    MeshRenderer Show(SceneObject o, Mesh body, float yaw)
    {
        var shown = Parts.AddMesh(o, body, CityMaterials.Plain);
        shown.Transform.LocalRotation = Rotations.Yaw(yaw);
        var renderer = shown.Get<MeshRenderer>()!;
        renderer.Properties = paint;
        o.Layer = Layers.Traffic;
        return renderer;
    }

    void Describe(TrafficCarEntityAuthoring car, Mesh body)
    {
        car.customID = true;
        car.id = Id;
        car.carType = CarType.Traffic;
        car.factionType = FactionType.City;
        car.trafficGroup = TrafficGroupType.Tram;
        car.SetCustomBounds(WithoutBellows(body.Bounds), setCustomType: true);
    }
}
