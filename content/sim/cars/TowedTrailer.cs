using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Content;

/// <summary>
/// A trailer with two axles close together, for cars of the traffic. Its origin is on the ground below the middle of its box.
/// </summary>
/// <param name="Length">Length of the box in metres.</param>
/// <param name="Pieces">
/// Number of parts into which the trailer is split for other cars, so that they see it while it is round a corner.
/// </param>
sealed record TowedTrailer(string Name, float Length, float Height, float Mass, int Pieces)
{
    const float HalfWidth = 0.85f,
        Bottom = 0.45f,
        WheelRadius = 0.3f,
        Drawbar = 1.1f,
        HalfAxleDistance = 0.36f,
        HitchHeight = 0.45f,
        HitchDistance = 0.12f;

    public static TowedTrailer Small { get; } = new("SmallTrailer", 2.4f, 0.95f, 450, 1);
    public static TowedTrailer Long { get; } = new("LongTrailer", 6, 2.4f, 1800, 3);

    readonly Mesh mesh = Build(Name, Length, Height);

    Bounds Box => Bounds.FromMinMax(new(-HalfWidth, Bottom, -Length / 2), new(HalfWidth, Height, Length / 2));
    Vector3 Coupling => new(0, HitchHeight, Length / 2 + Drawbar);

    static Mesh Build(string name, float length, float height)
    {
        var m = new MeshBuilder();
        m.Box(new(-HalfWidth, Bottom, -length / 2), new(HalfWidth, height, length / 2), Color.Hex("c9ced3"), 0.02f);
        m.Box(new(-0.05f, HitchHeight - 0.05f, length / 2), new(0.05f, HitchHeight + 0.05f, length / 2 + Drawbar), Palette.Dark);
        return m.ToMesh(name);
    }

    static Vector3 HitchOf(CarKind car) => new(0, HitchHeight, car.Model.Body.Bounds.Min.Z - HitchDistance);

    /// <summary>Adds the trailer below the authored object of its car, with its own body and wheels.</summary>
    public void Author(SceneObject car, CarKind kind)
    {
        var o = PutBehind(car, kind);
        AddBody(o, car, kind);
        AddWheels(o);
        Describe(o, car, isScene: false);
    }

    /// <summary>Adds only the trailer's entity, for cars with hulls. <see cref="AddHull"/> adds the trailer to the hull.</summary>
    public void AuthorBodiless(SceneObject car, CarKind kind) => Describe(PutBehind(car, kind), car, isScene: true);

    /// <summary>Adds the trailer's hull to that of its car. Both return to the pool together.</summary>
    public void AddHull(SceneObject car, CarKind kind)
    {
        var o = PutBehind(car, kind);
        AddBody(o, car, kind);
        o.Add<ArcadeVehicleController>(c =>
        {
            CarHull.Tune(c, Mass, WheelRadius);
            c.m_AcceleratePower = 0;
            c.m_AirResistance = 0;
            c.m_UseForwardTransientForce = false;
            foreach (var wheel in ShownWheels(o))
            {
                wheel.LocalPosition -= new Vector3(0, CarHull.Sag, 0);
                c.AddWheel(wheel, steering: false, driving: false, braking: false);
            }
        });
        o.Add<CarEntityAdapter>(a => a.Reset());
        var trailer = o.Add<TrailerChild>(t =>
        {
            t.Reset();
            t.joint = o.Get<BallJoint>();
        });
        car.Add<TrailerParent>(p =>
        {
            p.Reset();
            p.trailer = trailer;
        });
    }

    SceneObject PutBehind(SceneObject car, CarKind kind)
    {
        var o = Parts.AddChild(car, Name, (HitchOf(kind) - Coupling) with { Y = 0 });
        o.Layer = Layers.Traffic;
        return o;
    }

    void Describe(SceneObject o, SceneObject car, bool isScene)
    {
        var authoring = o.Add<TrafficCarEntityAuthoring>(t =>
        {
            t.customID = true;
            t.id = Name;
            t.carType = CarType.Traffic;
            t.hybridScene = isScene;
            t.SetCustomBounds(Box, setCustomType: true);
        });
        var trailer = o.Add<TrafficTrailerAuthoring>(t =>
        {
            t.carEntityAuthoring = authoring;
            t.subEntitiesCount = Pieces;
        });
        car.Add<TrafficTrailerParentAuthoring>(t => t.trailer = trailer);
    }

    void AddBody(SceneObject o, SceneObject car, CarKind kind)
    {
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
        });
        Parts.AddBox(o, Box);
        o.Add<Body>(body =>
        {
            body.Mass = Mass;
            body.CenterOfMass = new(0, Bottom + 0.2f, 0.1f);
            body.Friction = 0.2f;
        });
        o.Add<BallJoint>(joint =>
        {
            joint.Anchor = Coupling;
            joint.ConnectedAnchor = HitchOf(kind);
            joint.YawLimit = 100;
            joint.PitchLimit = joint.RollLimit = 30;
            joint.ConnectedBody = car.Get<Body>();
        });
    }

    /// <summary>The wheels have no motor, but their grip keeps the trailer in line behind its car.</summary>
    void AddWheels(SceneObject o) => o.Add<VehicleAuthoring>(wheels =>
    {
        RaycastWheels.Tune(wheels, Mass, Height);
        wheels.Radius = WheelRadius;
        wheels.ForwardFriction = 10;
        // Its axles are so close together that these forces would build up against each other in a bend, and push the car aside for good.
        wheels.UseLateralTransientForce = false;
        foreach (var wheel in ShownWheels(o))
        {
            wheel.LocalPosition -= new Vector3(0, RaycastWheels.Sag, 0);
            wheels.AllWheels.Add(new WheelData { Wheel = wheel.Object, Driving = false, Brake = false });
        }
    });

    static IEnumerable<Transform> ShownWheels(SceneObject o) =>
    [
        .. from z in (float[])[HalfAxleDistance, -HalfAxleDistance]
           from side in (int[])[1, -1]
           select ShownCar.Wheel(o, new(side * (HalfWidth + 0.05f), WheelRadius, z), WheelRadius),
    ];
}
