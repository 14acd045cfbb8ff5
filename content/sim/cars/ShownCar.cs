namespace Streethaul.Content;

/// <summary>The visible parts of a car as scene objects: its body, wheels that turn, and lamps that can be switched on.</summary>
sealed class ShownCar
{
    /// <summary>Depth of a lit lamp in metres. Part of it stands out of the lamp's glass.</summary>
    const float LampDepth = 0.05f;

    public readonly SceneObject Root;

    /// <summary>The right and the left wheel of each axle. The steered axle comes first.</summary>
    public readonly List<Transform> Wheels = [];
    public readonly List<SceneObject> LeftBlinkers = [], RightBlinkers = [], BrakingLights = [], ReverseLights = [];

    public ShownCar(SceneObject car, VehicleModel model, PropertyBlock paint)
    {
        Root = Parts.AddChild(car, "Model");
        Parts.AddMesh(Root, model.Body, CityMaterials.Plain).Get<MeshRenderer>()!.Properties = paint;
        Wheels.AddRange(AddWheels(Root, model));
        AddHalos(model);
        // PERF: while no lamp is lit, only their parent has to be told that the car moves.
        var lamps = Parts.AddChild(Root, "Lamps");
        AddPair(lamps, RightBlinkers, LeftBlinkers, CarLamps.Amber, model.Front.Indicator);
        AddPair(lamps, RightBlinkers, LeftBlinkers, CarLamps.Amber, model.Rear.Indicator);
        AddPair(lamps, BrakingLights, BrakingLights, CarLamps.Red, model.Rear.Brake);
        AddPair(lamps, ReverseLights, ReverseLights, CarLamps.White, model.Rear.Reverse);
        foreach (var lamp in BrakingLights)
            Parts.AddShadowless(lamp, CarLamps.BrakeHalo, CityMaterials.Halo);
    }

    /// <summary>Adds the wheels. Returns the right and the left one of each axle; the steered axle comes first.</summary>
    public static IEnumerable<Transform> AddWheels(SceneObject car, VehicleModel model) =>
        [.. model.Wheels.Select(at => Wheel(car, at, model.WheelRadius))];

    /// <summary>Adds a wheel. The rim of its mesh faces right, so wheels on the left are turned round.</summary>
    public static Transform Wheel(SceneObject car, Vector3 at, float radius)
    {
        var wheel = Parts.AddMesh(car, CarWheel.Mesh, CityMaterials.Plain, at).Transform;
        wheel.LocalScale = new(radius);
        wheel.LocalRotation = Rotations.Yaw(at.X < 0 ? 180 : 0);
        return wheel;
    }

    void AddHalos(VehicleModel model)
    {
        var front = model.Front;
        var rear = model.Rear;
        var halos = Parts.AddShadowless(Root, CarLamps.Halos, CityMaterials.Halo).Transform;
        halos.LocalPosition = new(0, (front.MiddleY + rear.MiddleY) / 2, (front.Z + rear.Z) / 2);
        halos.LocalScale = new(front.MiddleX, 1, (front.Z - rear.Z) / 2);
    }

    /// <summary>Adds a lamp on the right and one on the left. Both are off at first.</summary>
    static void AddPair(SceneObject lamps, List<SceneObject> right, List<SceneObject> left, Mesh mesh, Bounds lamp)
    {
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            var o = Parts.AddShadowless(lamps, mesh, TruckMaterials.Lamp);
            o.Transform.LocalPosition = lamp.Center with { X = side * lamp.Center.X };
            o.Transform.LocalScale = lamp.Size with { Z = LampDepth };
            o.SetActive(false);
            (side > 0 ? right : left).Add(o);
        }
    }
}
