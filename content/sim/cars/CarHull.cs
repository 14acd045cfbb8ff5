using Streethaul.Sim.Vehicles;

namespace Streethaul.Content;

/// <summary>Fills the hull of a traffic car: its model, its collider, and the controller that drives it.</summary>
static class CarHull
{
    const float Clearance = 0.3f;

    const float TunedMass = 1300; // kilograms; for other vehicles, all forces are scaled by their mass
    const float SpringStrength = 36000, SpringDamper = 2600, SpringLength = 0.3f, AcceleratePower = 1100, AntiRoll = 1800;

    /// <summary>Largest steering angle in degrees. With less, cars swing into the oncoming lane in every turn.</summary>
    const float SteeringLock = 50;

    /// <summary>Strong enough to stop a car from 50 km/h before it reaches the car ahead.</summary>
    const float BrakesPower = 0.4f;

    /// <summary>
    /// Metres per second squared that good tyres hold on a dry road. To avoid a collision, a driver uses both brakes at once.
    /// </summary>
    const float MostBraking = 8.9f;

    /// <summary>Seconds. If a truck pushes a car and touches it again and again within this time, it counts as one collision.</summary>
    const float ShoveCooldown = 5;

    /// <summary>Metres by which the springs are compressed under the car's own weight.</summary>
    public const float Sag = TunedMass * 9.81f / 4 / SpringStrength;

    /// <summary>One template for each of <see cref="CarKinds.All"/>. Its cars get all colours of the kind in turn.</summary>
    public static readonly IReadOnlyList<Template> Templates =
        [.. CarKinds.All.Select(kind => new Template(kind.Model.Name, o => Fill(o, kind, PaintsInTurn.Next(o.Scene.Host, kind))))];

    /// <param name="slides">Whether the car is pushed as a whole, and slides on its underside without friction, instead of rolling.</param>
    public static void Fill(SceneObject o, CarKind kind, PropertyBlock paint, bool slides = false)
    {
        o.Add<TrafficHybridInputControl>();
        var controller = AddBody(o, kind, paint, slides);
        if (controller is ArcadeVehicleController wheels)
            wheels.m_MostBraking = MostBraking;
        o.Add<PhysicsSwitcher>(s => s.Reset());
        o.Add<ScriptSwitcher>(s => s.scripts = [controller]);
        o.Add<CarEntityAdapter>(a => a.Reset());
    }

    /// <summary>Adds everything but the components that let an entity drive the car.</summary>
    /// <returns>The controller that drives the wheels.</returns>
    public static SceneComponent AddBody(SceneObject o, CarKind kind, PropertyBlock paint, bool slides = false)
    {
        var model = kind.Model;
        o.Layer = Layers.Traffic;
        o.Add<CollisionGroup>(g =>
        {
            g.Key = o;
            g.Cooldown = ShoveCooldown;
        });
        var size = model.Body.Bounds;
        var room = Bounds.FromMinMax(
            size.Min with { X = -model.HalfWidth, Y = slides ? 0 : Clearance },
            size.Max with { X = model.HalfWidth });
        Parts.AddBox(o, room);
        o.Add<Body>(b =>
        {
            b.Mass = kind.Mass;
            b.CenterOfMass = new(0, 0.24f * size.Max.Y, model.Axles.Average());
            b.Friction = slides ? 0 : 0.2f;
        });
        var shown = new ShownCar(o, model, paint);
        o.Add<GrowsIntoSight>(g => g.model = shown.Root.Transform);
        SceneComponent controller = slides
            ? o.Add<SimpleVehicleController>(c => Tune(c, kind, shown))
            : o.Add<ArcadeVehicleController>(c => Tune(c, kind, shown));
        o.Add<CarLightEntityAdapter>(l =>
        {
            l.leftBlinkers = shown.LeftBlinkers;
            l.rightBlinkers = shown.RightBlinkers;
            l.brakingLights = shown.BrakingLights;
            l.reverseLights = shown.ReverseLights;
            l.brakingDelay = 0.3f;
        });
        return controller;
    }

    static void Tune(SimpleVehicleController c, CarKind kind, ShownCar shown)
    {
        c.wheelRadius = kind.Model.WheelRadius;
        c.maxSpeed = kind.MaxSpeed;
        c.maxWheelTurnAngle = SteeringLock;
        c.acceleration = 4;
        c.brakeForce = 8;
        c.groundLayers = 1 << Layers.Ground;
        c.groundCheckOffset = new Vector3(0, 0.25f, 0);
        for (var i = 0; i < shown.Wheels.Count; i++)
        {
            var wheel = shown.Wheels[i];
            if (wheel.LocalPosition.X < 0)
                wheel.Object.Get<MeshRenderer>()!.Mesh = CarWheel.LeftMesh;
            c.AddWheel(wheel, steering: i < 2);
        }
    }

    /// <summary>Scales springs and tyres to a mass in kilograms.</summary>
    public static void Tune(ArcadeVehicleController c, float mass, float wheelRadius)
    {
        var share = mass / TunedMass;
        c.m_TireMass = 0;
        c.m_ChassiMass = mass;
        c.wheelRadius = wheelRadius;
        c.raycastLayer = 1 << Layers.Ground;
        c.m_SpringRestLength = SpringLength;
        c.m_SpringStrength = SpringStrength * share;
        c.m_SpringDamper = SpringDamper * share;
        c.antiRollForce = AntiRoll * share;
    }

    static void Tune(ArcadeVehicleController c, CarKind kind, ShownCar shown)
    {
        var share = kind.Mass / TunedMass;
        Tune(c, kind.Mass, kind.Model.WheelRadius);
        c.m_AcceleratePower = AcceleratePower * share;
        c.m_AirResistance = 2 * share;
        c.m_MaxSpeed = kind.MaxSpeed;
        c.m_SteerAngle = SteeringLock;
        c.m_BrakesPower = BrakesPower;
        if (CityCars.IsBus(kind))
            KeepInLane(c);
        for (var i = 0; i < shown.Wheels.Count; i++)
        {
            var wheel = shown.Wheels[i];
            wheel.LocalPosition -= new Vector3(0, Sag, 0);
            c.AddWheel(wheel, steering: i < 2);
        }
    }

    /// <summary>Gives a bus more grip: other cars may slide a little in a turn, but a bus would leave its lane.</summary>
    static void KeepInLane(ArcadeVehicleController c)
    {
        c.m_FrontWheelsGripFactor = c.m_RearWheelsGripFactor = 5;
        c.lowSpeedSteeringPowerFactor = 1;
    }
}
