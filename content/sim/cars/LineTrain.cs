using Streethaul.Sim;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>A train of three carriages, with a cab at each end.</summary>
static class LineTrain
{
    const int Seats = 60;

    /// <summary>Metres between two carriages, which their bellows fill.</summary>
    const float Gap = 0.7f;

    /// <summary>Metres between the ground and what can be run into.</summary>
    const float Clearance = 0.4f;

    /// <summary>Metres before and behind the middle of a carriage.</summary>
    const float Door = 4;

    static readonly PropertyBlock paint = CreatePaint();

    static PropertyBlock CreatePaint()
    {
        var block = new PropertyBlock();
        block.SetColor("_Color", Color.Hex("d8442f"));
        return block;
    }

    /// <summary>Weighs nothing, so that it only appears on its line.</summary>
    public static CarTemplatePair Template => new()
    {
        Weight = 0,
        EntityTemplate = new Template(LineVehicles.Train, o =>
        {
            AddCarriage(o, RailModels.TrainCab);
            o.Add<TrafficParentWagonAuthoring>(train =>
            {
                train.wagonOffset = Gap;
                train.Wagons.Add(AddWagon(o, RailModels.TrainMiddle, 1));
                train.Wagons.Add(AddWagon(o, RailModels.TrainCab, 2, yaw: 180));
            });
        }),
    };

    static SceneObject AddWagon(SceneObject train, Mesh body, int place, float yaw = 0)
    {
        var wagon = Parts.Under(train, $"Wagon{place}", new(0, 0, -place * RailModels.TrainLength));
        AddCarriage(wagon, body, yaw);
        wagon.Add<TrafficWagonAuthoring>();
        return wagon;
    }

    static Bounds WithoutBellows(Bounds body)
    {
        var end = (RailModels.TrainLength - Gap) / 2;
        return Bounds.FromMinMax(body.Min with { Z = -end }, body.Max with { Z = end });
    }

    /// <summary>The rails carry it. It ends well before the next carriage's, or they would push each other out of curves.</summary>
    static void AddBody(SceneObject o, Bounds shown)
    {
        var end = RailModels.TrainLength / 2 - Gap - 0.5f;
        Parts.Box(o, Bounds.FromMinMax(shown.Min with { Y = Clearance, Z = -end }, shown.Max with { Z = end }));
        o.Add<Body>(body =>
        {
            body.Mass = 30_000;
            body.CenterOfMass = Vector3.UnitY;
            body.GravityFactor = 0;
            body.AngularDamping = 5;
        });
    }

    static void AddCarriage(SceneObject o, Mesh body, float yaw = 0)
    {
        var shown = Parts.Shown(o, body, CityMaterials.Plain);
        shown.Transform.LocalRotation = Rotations.Yaw(yaw);
        var renderer = shown.Get<MeshRenderer>()!;
        renderer.Properties = paint;
        o.Layer = Layers.Traffic;
        o.Add<TrafficCarEntityAuthoring>(car =>
        {
            car.customID = true;
            car.id = LineVehicles.Train;
            car.carType = CarType.Traffic;
            car.factionType = FactionType.City;
            car.trafficGroup = TrafficGroupType.Tram;
            car.SetCustomBounds(WithoutBellows(body.Bounds), setCustomType: true);
            car.hullMeshRenderer = renderer;
        });
        AddBody(o, body.Bounds);
        LineVehicles.AddSeats(o, Seats, body.Bounds.Max.X, Door, -Door);
    }
}
