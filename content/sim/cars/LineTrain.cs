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
        LineVehicles.AddSeats(o, Seats, body.Bounds.Max.X, Door, -Door);
    }
}
