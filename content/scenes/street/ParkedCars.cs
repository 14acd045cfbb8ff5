namespace Streethaul.Content;

using static StreetPlan;

/// <summary>Cars at the kerbs, away from junctions so that long trailers get round.</summary>
static class ParkedCars
{
    const float Slot = 6.5f, FromJunction = 20, ToKerb = -1.15f;

    static readonly Mesh[] models = [CarModels.Sedan, CarModels.Hatchback, CarModels.Sedan, VanModel.Van, CarModels.Hatchback, CarModels.Taxi];

    static readonly PropertyBlock[] paints = Array.ConvertAll(
        ["e8b23a", "7a5ea8", "4fa3a5", "f0efe8", "b5473c", "2f7fc1", "3d4650", "9aa3aa"], hex =>
        {
            var block = new PropertyBlock();
            block.SetColor("_Color", Color.Hex(hex));
            return block;
        });

    static readonly PropertyBlock white = paints[3], blue = paints[5];

    /// <summary>Taxis are yellow everywhere.</summary>
    public static PropertyBlock PaintFor(Mesh model, int choice) =>
        model == CarModels.Taxi ? paints[0] : model == CarModels.Police ? white : model == BusModel.Bus ? blue : paints[choice % paints.Length];

    public static void Add(Scene scene)
    {
        var random = new Random(11);
        foreach (var kerb in Blocks.SelectMany(Kerb.Of))
            for (var along = FromJunction; along < kerb.Length - FromJunction; along += Slot)
                if (random.NextSingle() < 0.3f) Park(scene, kerb, along + random.NextSingle(), random);
    }

    static void Park(Scene scene, Kerb kerb, float along, Random random)
    {
        var position = kerb.At(along, ToKerb);
        if (MathF.Abs(position.X) < HalfRoad && position.Z is > -30 and < 2 or > RoadClosedAt - 10) return;
        var mesh = models[random.Next(models.Length)];
        Place(scene, mesh, PaintFor(mesh, random.Next(paints.Length)), position, kerb.RoadYaw + 90);
    }

    /// <summary>Traffic keeps to the right, so the kerb is on the car's right.</summary>
    static void Place(Scene scene, Mesh mesh, PropertyBlock paint, Vector3 position, float yaw)
    {
        var o = scene.Create(mesh.Name);
        o.Transform.Place(position, Rotations.Yaw(yaw - 180));
        o.Add<MeshRenderer>(r => (r.Mesh, r.Material, r.Properties) = (mesh, CityMaterials.Plain, paint));
        o.Add<BoxCollider>(c => (c.Center, c.Size) = (mesh.Bounds.Center, mesh.Bounds.Size));
    }
}
