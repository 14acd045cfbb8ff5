namespace Streethaul.Content.Samples;

/// <summary>A yard between the houses of the town, full of parked cars that the player can destroy.</summary>
static class Yard
{
    // Corners in metres from the town's origin.
    static readonly Vector2 least = new(77, 95), most = new(172, 127); // the yard
    static readonly Vector2 pathFrom = new(77, 78), pathTo = new(82.2f, 96); // the paved path from the pavement through the gateway

    const float BayDistance = 9, FromWall = 8;

    /// <summary>
    /// Angle in degrees between the cars and the yard's short sides, so that the player sees more of the cars than their bonnets.
    /// </summary>
    const float Slant = 25;

    static readonly (Prop Prop, Vector2 At, float Yaw)[] things =
    [
        (Props.Barrier, new(86, 107), 80), (Props.Barrier, new(86, 115), 100), (Props.Cone, new(88, 110), 0), (Props.Cone, new(88, 112), 0),
        (Props.Bin, new(109.5f, 121.5f), 0), (Props.Bin, new(110.2f, 121.5f), 20),
        (Props.Planter, new(127.5f, 123), 0), (Props.Cone, new(118, 111), 0),
        (Props.Cone, new(139, 111), 0), (Props.Barrier, new(146, 111), 15),
        (Props.Planter, new(136.5f, 98.5f), 0), (Props.Bin, new(154.5f, 99), 0),
        (Props.Barrier, new(168, 106), 95), (Props.Barrier, new(168, 116), 85),
    ];

    static readonly string[] models =
        [
            "Sedan0", "Van1", "Hatchback2", "Estate0", "Taxi0", "Pickup2", "Sedan1", "Hatchback0",
            "BoxLorry1", "Estate2", "Police0", "Sedan2", "Van0", "Pickup0", "Hatchback1", "Taxi0"
        ];

    /// <summary>The middle of the yard, in metres from the town's origin.</summary>
    public static Vector2 Middle => (least + most) / 2;

    public static void Add(Town town)
    {
        var yard = town.Root.Scene.Create("Yard", town.Root);
        var ground = new MeshBuilder();
        var paint = new MeshBuilder();
        Pave(least, most);
        Pave(pathFrom, pathTo);
        var bays = (int)((most.X - least.X - BayDistance) / BayDistance);
        for (var i = 0; i < 2 * bays; i++)
        {
            var isNorth = i >= bays;
            var x = least.X + (i % bays + 1) * BayDistance;
            var bay = yard.Scene.Create("Bay", yard);
            bay.Transform.Place(town.At(x, isNorth ? most.Y - FromWall : least.Y + FromWall), Rotations.Yaw(isNorth ? 180 - Slant : Slant));
            bay.Add<ParkedCar>(c => c.Model = models[i % models.Length]);
            RoadPaint.AddParkingPlace(paint, bay.Transform, TownParking.PlaceSize);
        }
        yard.Add<MeshRenderer>(r =>
        {
            r.Mesh = ground.ToMesh("Yard");
            r.Material = CityMaterials.Street;
        });
        yard.Add<MeshRenderer>(r =>
        {
            r.Mesh = paint.ToMesh("Bays");
            r.Material = CityMaterials.RoadPaint;
        });
        foreach (var (prop, at, yaw) in things)
            prop.Place(yard.Scene, town.At(at.X, at.Y), yaw).Transform.SetParent(yard.Transform);
        Gateway.Add(town, leadsTo: "on-foot");

        void Pave(Vector2 from, Vector2 to)
        {
            var a = town.At(from.X, from.Y);
            var b = town.At(to.X, to.Y);
            StreetPieces.Flat(ground, a.X, b.X, a.Z, b.Z, StreetPieces.AsphaltHeight, StreetPieces.Asphalt);
        }
    }
}
