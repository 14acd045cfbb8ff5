using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>The scene body of a traffic car: what is seen, what is run into, and what drives it.</summary>
static class CarHull
{
    const float Clearance = 0.3f;

    // Tuned for a car of that weight; heavier ones get more of all.
    const float TunedMass = 1300, SpringStrength = 36000, SpringDamper = 2600, SpringLength = 0.3f, AcceleratePower = 1100, AntiRoll = 1800;

    /// <summary>Degrees. With less, cars swing into the oncoming lane in every turn.</summary>
    const float SteeringLock = 50;

    /// <summary>Stops a car from 50 km/h before it reaches the one ahead.</summary>
    const float BrakesPower = 0.4f;

    /// <summary>Metres by which the car's own weight presses its springs together.</summary>
    const float Sag = TunedMass * 9.81f / 4 / SpringStrength;

    /// <summary>One for each of <see cref="CarKinds.All"/>. Every car made of it gets a colour of its own.</summary>
    public static readonly IReadOnlyList<Template> Templates =
        [.. CarKinds.All.Select(kind => new Template(kind.Model.Name, o => Fill(o, kind, kind.PaintFor(o.Scene.Host.Random.Next(kind.Colors.Length)))))];

    static void Fill(SceneObject o, CarKind kind, PropertyBlock paint)
    {
        var model = kind.Model;
        o.Layer = Layers.Traffic;
        var size = model.Body.Bounds;
        var room = Bounds.FromMinMax(size.Min with { X = -model.HalfWidth, Y = Clearance }, size.Max with { X = model.HalfWidth });
        Parts.Box(o, room);
        o.Add<Body>(b =>
        {
            b.Mass = kind.Mass;
            b.CenterOfMass = new(0, 0.24f * size.Max.Y, model.Axles.Average());
            b.Friction = 0.2f;
        });
        o.Add<TrafficHybridInputControl>();
        var shown = new ShownCar(o, model, paint);
        o.Add<GrowsIntoSight>(g => g.model = shown.Root.Transform);
        var controller = o.Add<ArcadeVehicleController>(c => Tune(c, kind, shown));
        o.Add<CarLightEntityAdapter>(l =>
        {
            l.leftBlinkers = shown.LeftBlinkers;
            l.rightBlinkers = shown.RightBlinkers;
            l.brakingLights = shown.BrakingLights;
            l.reverseLights = shown.ReverseLights;
        });
        o.Add<PhysicsSwitcher>(s => s.Reset());
        o.Add<ScriptSwitcher>(s => s.scripts = [controller]);
        o.Add<CarEntityAdapter>(a => a.Reset());
    }

    static void Tune(ArcadeVehicleController c, CarKind kind, ShownCar shown)
    {
        var share = kind.Mass / TunedMass;
        c.m_TireMass = 0;
        c.m_ChassiMass = kind.Mass;
        c.wheelRadius = kind.Model.WheelRadius;
        c.raycastLayer = 1 << Layers.Ground;
        c.m_SpringRestLength = SpringLength;
        c.m_SpringStrength = SpringStrength * share;
        c.m_SpringDamper = SpringDamper * share;
        c.m_AcceleratePower = AcceleratePower * share;
        c.antiRollForce = AntiRoll * share;
        c.m_AirResistance = 2 * share;
        c.m_MaxSpeed = kind.MaxSpeed;
        c.m_SteerAngle = SteeringLock;
        c.m_BrakesPower = BrakesPower;
        for (var i = 0; i < shown.Wheels.Count; i++)
        {
            var wheel = shown.Wheels[i];
            wheel.LocalPosition -= new Vector3(0, Sag, 0);
            c.AddWheel(wheel, steering: i < 2);
        }
    }
}
