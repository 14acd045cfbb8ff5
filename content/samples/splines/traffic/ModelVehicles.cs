/*
 * Provides the templates of road vehicles, and the paint and wagon mesh that other scenes can use.
 * Each template holds an action that fills an object with meshes and axles and registers the axles
 * with its Vehicle or VehicleAndTrailer component. Plain cars go through Fill; the caravan's car
 * uses it too, moved forward, while the truck is put together separately. Static fields are
 * initialised in the order of the text, so their order matters here.
 */
using Streethaul.Splines.Examples.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>Vehicles that drive along splines. Trailers are parts of their own, so that vehicles bend at the joint.</summary>
static class ModelVehicles
{
    /// <summary>
    /// Has to stand before All, whose initialiser reads it. All also takes the first three entries
    /// and those at 0 and 4, so a shorter or reordered list changes the vans, the taxi and the
    /// lorry.
    /// </summary>
    static readonly string[] paints = ["e8b23a", "7a5ea8", "4fa3a5", "f0efe8", "b5473c", "2f7fc1"];

    /// <summary>Templates of all vehicles. A vehicle is chosen at random, so the list has many small ones and few large ones.</summary>
    public static readonly List<Template> All =
    [
        .. paints.Select(paint => Car(CarModels.Sedan, paint)), .. paints.Select(paint => Car(CarModels.Hatchback, paint)),
        .. paints.Select(paint => Car(CarModels.Estate, paint)), .. paints.Select(paint => Car(CarModels.Pickup, paint)),
        .. paints.Take(3).Select(paint => Car(VanModel.Van, paint)), Car(CarModels.Taxi, paints[0]), Car(LorryModel.BoxLorry, paints[4]),
        Truck(TrailerModels.TrailerBox), Truck(TrailerModels.OilTanker), CarWithCaravan(),
    ];

    public static readonly Mesh Wagon = BuildWagon();

    /// <summary>
    /// Returns a new block at each call. Only the block carries the colour, so all vehicles can
    /// share one material.
    /// </summary>
    public static PropertyBlock Paint(string hex)
    {
        var paint = new PropertyBlock();
        paint.SetColor("_Color", Color.Hex(hex));
        return paint;
    }

    static Template Car(VehicleModel model, string paint) => new(model.Name, o => o.Add<Vehicle>(v => Fill(o, v, model, Paint(paint), 0)));

    /// <summary>
    /// Moves body and axles forward by z together, which lets a car stand off the origin when it
    /// tows something. The body's colour is set on its renderer alone.
    /// </summary>
    static void Fill(SceneObject o, Vehicle vehicle, VehicleModel model, PropertyBlock paint, float z)
    {
        Parts.AddMesh(o, model.Body, CityMaterials.Plain, new(0, 0, z)).Get<MeshRenderer>()!.Properties = paint;
        vehicle.wheelRadius = model.WheelRadius;
        // The wheel's half width grows with its radius. Subtracting it and 1 cm from the body's
        // half width keeps the outer face of the wheel just inside the body's side.
        foreach (var axle in model.Axles)
            vehicle.wheels.Add(AddAxle(o, z + axle, model.WheelRadius, model.HalfWidth - 0.01f - CarWheel.HalfWidth * model.WheelRadius));
    }

    /// <summary>Adds an axle with two wheels that turn together.</summary>
    static Transform AddAxle(SceneObject vehicle, float z, float radius, float halfTrack)
    {
        // The holder carries the position and the inner object stays at its zero point, so a
        // rotation of the returned transform turns the wheels about their own middle. With the
        // radius as height, the wheels touch the ground at y = 0.
        var axle = Parts.AddChild(Parts.AddChild(vehicle, "wheel_holder", new(0, radius, z)), "Axle");
        ShownCar.Wheel(axle, new(halfTrack, 0, 0), radius);
        ShownCar.Wheel(axle, new(-halfTrack, 0, 0), radius);
        return axle.Transform;
    }

    /// <summary>
    /// A truck with a trailer. The origin is the middle of both together, because vehicles measure their distance to others from there.
    /// </summary>
    static Template Truck(Mesh load) => new("Truck", o => o.Add<VehicleAndTrailer>(v =>
    {
        const float cab = 5.6f;
        // Measured from the origin of the whole vehicle, like the positions of the truck's axles
        // below.
        var kingpin = cab + TruckShape.FifthWheel.Z;
        var body = Parts.AddMesh(o, TruckModel.Body, CityMaterials.Plain, new(0, 0, cab));
        body.Get<MeshRenderer>()!.Properties = Paint("e2582c");
        Parts.AddMesh(body, TruckModel.Windows, CityMaterials.Plain);
        // A child of the body, which already stands at cab, so cab isn't added again. The height
        // is set to 0.
        v.trailerAnchor = Parts.AddChild(body, "Anchor", TruckShape.FifthWheel with { Y = 0 }).Transform;
        v.wheelRadius = TruckShape.WheelRadius;
        foreach (var axle in (ReadOnlySpan<float>)[TruckShape.FrontAxle, TruckShape.RearAxle])
            v.wheels.Add(AddAxle(o, cab + axle, TruckShape.WheelRadius, TruckShape.AxleHalfTrack));

        // The trailer turns about its middle axle, towards the truck.
        var middleAxle = TrailerShape.Wheels[2].Z;
        // The pivot lies at the middle axle. The mesh is then shifted back by the same amount, so
        // its own origin returns to the kingpin: kingpin + middleAxle - middleAxle. Change both or
        // the trailer comes off the truck.
        v.trailer = Parts.AddChild(Parts.AddChild(o, "Trailer", new(0, 0, kingpin + middleAxle)), "Turning").Transform;
        var trailer = Parts.AddMesh(v.trailer.Object, load, CityMaterials.Plain, new(0, 0, -middleAxle));
        // The wheels are listed in pairs, so every second entry stands for one axle. Its x is set
        // to 0 and both wheels are added at equal distances from the middle. These axles are
        // children of the trailer and swing with it.
        for (var i = 0; i < TrailerShape.Wheels.Length; i += 2)
        {
            var axle = Parts.AddChild(trailer, "Axle", TrailerShape.Wheels[i] with { X = 0 });
            ShownCar.Wheel(axle, new(TrailerShape.AxleHalfTrack, 0, 0), TrailerShape.WheelRadius);
            ShownCar.Wheel(axle, new(-TrailerShape.AxleHalfTrack, 0, 0), TrailerShape.WheelRadius);
            v.wheels.Add(axle.Transform);
        }
    }));

    static Template CarWithCaravan() => new("Caravan", o => o.Add<Vehicle>(v =>
    {
        // Distances of the car and of the caravan from the common origin. The hitch comes to 2.8 -
        // 2.6 = 0.2, just ahead of the tip of the caravan's drawbar at -3.2 + 3.2 = 0.
        const float car = 2.8f, caravan = -3.2f;
        Fill(o, v, CarModels.Estate, Paint("4fa3a5"), car);
        var hitch = Parts.AddChild(o, "Hitch", new(0, 0, car - 2.6f)).Transform;
        var turning = Parts.AddChild(Parts.AddChild(o, "Trailer", new(0, 0, caravan)), "Turning");
        turning.Add<TrailerRotation>(t => t.trailerPoint = hitch);
        Parts.AddMesh(turning, Caravan, CityMaterials.Plain);
        v.wheels.Add(AddAxle(o, caravan, 0.33f, 0.95f));
    }));

    /// <summary>
    /// Initialised after All, so it is read only inside the action of CarWithCaravan and not while
    /// that template is being created.
    /// </summary>
    static readonly Mesh Caravan = BuildCaravan();

    static Mesh BuildCaravan()
    {
        var m = new MeshBuilder();
        // The profile gives length and height, and 1.05 is half the width. The windows and the
        // stripe below use the same 1.05 to lie on the sides, so a new width has to go into all
        // four calls.
        m.Extrude(
            [new(-2.1f, 0.45f), new(1.9f, 0.45f), new(2.15f, 1.2f), new(1.7f, 2.45f), new(-1.9f, 2.45f), new(-2.2f, 1.5f)],
            1.05f, 0.12f, Palette.White);
        m.OnFlanks([new(-1.5f, 1.4f), new(-0.3f, 1.4f), new(-0.3f, 2), new(-1.5f, 2)], 1.05f, Palette.Glass);
        m.OnFlanks([new(0.2f, 1.4f), new(1.4f, 1.4f), new(1.4f, 2), new(0.2f, 2)], 1.05f, Palette.Glass);
        m.OnFlanks([new(-2.05f, 0.95f), new(2, 0.95f), new(2.05f, 1.15f), new(-2.1f, 1.15f)], 1.05f, Color.Hex("4fa3a5"));
        m.Box(new(-0.06f, 0.42f, 1.9f), new(0.06f, 0.54f, 3.2f), Palette.Dark);
        return m.ToMesh("Caravan");
    }

    static Mesh BuildWagon()
    {
        var m = new MeshBuilder();
        m.Box(new(-1.1f, 0.5f, -2.4f), new(1.1f, 0.75f, 2.4f), Palette.Dark);
        // The tub begins at 0.75, the top of the frame, and widens upwards from 3.8 m to 4.8 m in
        // length.
        m.Extrude([new(-1.9f, 0.75f), new(1.9f, 0.75f), new(2.4f, 2.1f), new(-2.4f, 2.1f)], 1.2f, 0.08f, Palette.Painted());
        m.Lump(new(0, 2.05f, 0), new(1, 0.45f, 2), Color.Hex("6f6458"), 3);
        VehicleParts.RailWheels(m, 0.85f, 0.4f, 0.1f, -1.6f, 1.6f);
        return m.ToMesh("Wagon");
    }
}
