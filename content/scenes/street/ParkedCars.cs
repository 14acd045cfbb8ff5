/*
 * Goes along each kerb in slots and fills about three in ten with a random model and paint. One
 * generator with a fixed seed makes all choices, so the street looks the same on each run, but an
 * added or removed draw changes the later ones.
 */
namespace Streethaul.Content;

using static StreetPlan;

/// <summary>Cars parked at the kerbs. None stands near a junction, so that long trailers can turn there.</summary>
static class ParkedCars
{
    const float SlotLength = 6.5f, FreeAtJunction = 20, KerbOffset = -1.15f;

    static readonly VehicleModel[] models =
    [
        CarModels.Sedan, CarModels.Hatchback, CarModels.Sedan, VanModel.Van, CarModels.Hatchback, CarModels.Taxi
    ];

    public static PropertyBlock PaintFor(VehicleModel model, int choice) => CarKinds.Of(model).PaintFor(choice);

    public static void Add(Scene scene)
    {
        var random = new Random(11);
        foreach (var kerb in Blocks.SelectMany(Kerb.Of))
            for (var along = FreeAtJunction; along < kerb.Length - FreeAtJunction; along += SlotLength)
                if (random.NextSingle() < 0.3f)
                    Park(scene, kerb, along + random.NextSingle(), random);
    }

    static void Park(Scene scene, Kerb kerb, float along, Random random)
    {
        var position = kerb.At(along, KerbOffset);
        // On the middle street, this leaves free the stretch round the truck's start at z = -1.5
        // and all beyond z = 226, before the road works.
        if (MathF.Abs(position.X) < HalfRoadWidth && position.Z is > -30 and < 2 or > RoadClosedAt - 10)
            return;
        var model = models[random.Next(models.Length)];
        // Turning right from the direction of the road gives the reverse of Along, which has the
        // kerb on the car's right.
        Place(scene, model.BodyWithWheels, PaintFor(model, random.Next(8)), position, kerb.RoadYaw + 90);
    }

    /// <summary>Places a parked car. Traffic keeps to the right, so the kerb is on the car's right.</summary>
    static void Place(Scene scene, Mesh mesh, PropertyBlock paint, Vector3 position, float yaw)
    {
        var o = scene.Create(mesh.Name);
        o.Transform.Place(position, Rotations.Yaw(yaw));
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
