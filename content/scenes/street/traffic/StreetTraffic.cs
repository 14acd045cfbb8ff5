namespace Streethaul.Content;

using static StreetPlan;

/// <summary>Cars, vans and a bus that drive round the blocks.</summary>
static class StreetTraffic
{
    const int CarsPerCircuit = 5;

    static readonly VehicleModel[] models =
    [
        CarModels.Taxi, CarModels.Sedan, CarModels.Hatchback, BusModel.Bus, CarModels.Sedan, VanModel.Van, CarModels.Police
    ];

    /// <summary>
    /// Adds cars round all blocks. With --drive, the block that the truck drives round gets none: the automatic driver doesn't look out for
    /// them.
    /// </summary>
    public static void Add(Scene scene, StreetUsers users)
    {
        var truckDrivesItself = PilotSettings.Of(scene.Host).IsOn;
        var number = 0;
        foreach (var block in Blocks.Where(b => b.Streets == Sides.All))
        {
            if (truckDrivesItself && block.Min.X > StreetsNorthX[1] && block.Max.Y < StreetsEastZ[1])
                continue;
            var circuit = new Circuit(block);
            for (var i = 0; i < CarsPerCircuit; i++)
                AddCar(scene, users, circuit, circuit.Length * (i + 0.35f * (number % 3)) / CarsPerCircuit, number++);
        }
    }

    static void AddCar(Scene scene, StreetUsers users, Circuit circuit, float metres, int number)
    {
        var model = models[number % models.Length];
        var mesh = model.BodyWithWheels;
        var room = mesh.Bounds;
        var (place, yaw) = circuit.Pose(metres, CircuitDriver.ToAxle(room));
        if (users.HasVehicleAt(place, 22))
            return;
        var o = scene.Create(mesh.Name);
        o.Transform.Place(place, Rotations.Yaw(yaw));
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
            r.Properties = ParkedCars.PaintFor(model, number);
        });
        o.Add<BoxCollider>(c =>
        {
            c.Center = room.Center;
            c.Size = room.Size;
        });
        var body = o.Add<Body>(b =>
        {
            b.IsKinematic = true;
            b.Mass = 1500;
        });
        var car = new StreetUsers.Vehicle(body, room);
        users.Vehicles.Add(car);
        o.Add<CircuitDriver>(d =>
        {
            d.Circuit = circuit;
            d.Users = users;
            d.Car = car;
            d.Travelled = metres;
            d.TopSpeed = 10 + number % 3;
        });
    }
}
