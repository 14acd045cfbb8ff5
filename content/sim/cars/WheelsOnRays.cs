using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Content;

/// <summary>Wheels that feel the ground and carry, drive and steer the body of their entity.</summary>
static class WheelsOnRays
{
    // Tuned for a car of that weight; heavier ones get more of all.
    const float TunedMass = 1300, Torque = 600, ForwardFriction = 2000, BrakeFriction = 5000, Damping = 3000;

    /// <summary>With a third of it cars slide out of their lanes at every corner.</summary>
    const float LateralFriction = 6000;

    /// <summary>Metres at which such a car goes on to its next waypoint. Nearer, it misses some and circles round them.</summary>
    public const float WaypointReach = 3.25f;

    const float SuspensionLength = 0.3f, Stiffness = 40, SteeringLock = 50;

    /// <summary>Share of the car's height at which its tyres push it. Lower, and high cars roll over in a sharp turn.</summary>
    const float PushHeight = 0.18f;

    /// <summary>Metres by which a vehicle's own weight presses its four springs together.</summary>
    public const float Sag = 9.81f / 4 / Stiffness;

    public static void Add(SceneObject o, CarKind kind) => o.Add<VehicleAuthoring>(car =>
    {
        var share = kind.Mass / TunedMass;
        Tune(car, kind.Mass, kind.Model.Body.Bounds.Max.Y);
        car.Radius = kind.Model.WheelRadius;
        car.MaxSteeringAngle = SteeringLock;
        car.Torque = new(new(0, Torque * share), new(6000, Torque * share));
        car.TransmissionRate = 1;
        foreach (var wheel in ShownCar.AddWheels(o, kind.Model))
        {
            wheel.LocalPosition -= new Vector3(0, Sag, 0);
            car.AddWheel(wheel.Object);
            if (car.AllWheels.Count <= 2)
                car.AddSteeringWheel(wheel.Object);
        }
        if (kind.Model == CarModels.Taxi)
            car.CastType = CastType.Collider; // to see both kinds side by side
        if (kind.Model == CarModels.Police)
            Pursuit(car).SetSettings(car, meshTransform: null, CopySettingsType.Settings);
    });

    /// <summary>The same car with harder springs and more grip.</summary>
    static VehicleCustomTemplate Pursuit(VehicleAuthoring usual)
    {
        var tuned = new VehicleCustomTemplate { TemplateName = nameof(Pursuit) };
        tuned.CopySettings(usual, CopySettingsType.Settings);
        tuned.Damping *= 1.3f;
        tuned.LateralFriction *= 1.3f;
        tuned.BrakeFriction *= 1.2f;
        return tuned;
    }

    /// <summary>Springs and tyres for a vehicle of so many kilograms and metres.</summary>
    public static void Tune(VehicleAuthoring vehicle, float mass, float height)
    {
        var share = mass / TunedMass;
        vehicle.ApplyImpulseOffset = PushHeight * height;
        vehicle.CastLayer = 1 << Layers.Ground;
        vehicle.SuspensionLength = SuspensionLength;
        vehicle.Stiffness = Stiffness;
        vehicle.Damping = Damping * share;
        vehicle.ForwardFriction = ForwardFriction * share;
        vehicle.LateralFriction = LateralFriction * share;
        vehicle.BrakeFriction = BrakeFriction * share;
    }
}
