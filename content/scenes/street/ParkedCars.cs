namespace Streethaul.Content;

using static StreetPlan;

/// <summary>Cars at the kerbs, away from junctions so that long trailers get round.</summary>
static class ParkedCars
{
    const float Slot = 6.5f, FromJunction = 20, ToKerb = -1.15f;

    static readonly VehicleModel[] models =
    [
        CarModels.Sedan, CarModels.Hatchback, CarModels.Sedan, VanModel.Van, CarModels.Hatchback, CarModels.Taxi
    ];

    public static PropertyBlock PaintFor(VehicleModel model, int choice) => CarKinds.Of(model).PaintFor(choice);

    public static void Add(Scene scene)
    {
        var random = new Random(11);
        foreach (var kerb in Blocks.SelectMany(Kerb.Of))
            for (var along = FromJunction; along < kerb.Length - FromJunction; along += Slot)
                if (random.NextSingle() < 0.3f)
                    Park(scene, kerb, along + random.NextSingle(), random);
    }

    static void Park(Scene scene, Kerb kerb, float along, Random random)
    {
        var position = kerb.At(along, ToKerb);
        if (MathF.Abs(position.X) < HalfRoad && position.Z is > -30 and < 2 or > RoadClosedAt - 10)
            return;
        var model = models[random.Next(models.Length)];
        Place(scene, model.Standing, PaintFor(model, random.Next(8)), position, kerb.RoadYaw + 90);
    }

    /// <summary>Traffic keeps to the right, so the kerb is on the car's right.</summary>
    static void Place(Scene scene, Mesh mesh, PropertyBlock paint, Vector3 position, float yaw)
    {
        var o = scene.Create(mesh.Name);
        o.Transform.Place(position, Rotations.Yaw(yaw - 180));
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
            r.Properties = paint;
        });
        o.Add<BoxCollider>(c =>
        {
            c.Center = mesh.Bounds.Center;
            c.Size = mesh.Bounds.Size;
        });
    }
}
