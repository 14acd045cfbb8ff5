using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Content;

/// <summary>
/// Adds wheel physics to a car's entity: each wheel finds the ground by a raycast, and carries, drives and steers the body.
/// </summary>
static class RaycastWheels
{
    const float TunedMass = 1300; // kilograms; for other vehicles, the values below are scaled by their mass
    const float Torque = 600, ForwardFriction = 2000, BrakeFriction = 5000, Damping = 3000;

    /// <summary>Sideways grip. With a third of it, cars slide out of their lanes at every corner.</summary>
    const float LateralFriction = 6000;

    /// <summary>
    /// Distance in metres at which a car heads for its next waypoint. With a shorter one, it misses some waypoints and circles round them.
    /// </summary>
    public const float WaypointReach = 3.25f;

    const float SuspensionLength = 0.3f, Stiffness = 40, SteeringLock = 50;

    /// <summary>
    /// Height at which the tyres push the car, as a share of the car's height. If they pushed lower, high cars would roll over in a sharp
    /// turn.
    /// </summary>
    const float PushHeight = 0.18f;

    /// <summary>Metres by which the four springs are compressed under the vehicle's own weight.</summary>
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
            car.CastType = CastType.Collider; // the other cars cast rays, so both kinds can be compared
        if (kind.Model == CarModels.Police)
            Pursuit(car).SetSettings(car, meshTransform: null, CopySettingsType.Settings);
    });

    /// <summary>Returns the settings of a police car: the usual ones with harder springs and more grip.</summary>
    static VehicleCustomTemplate Pursuit(VehicleAuthoring usual)
    {
        var tuned = new VehicleCustomTemplate { TemplateName = nameof(Pursuit) };
        tuned.CopySettings(usual, CopySettingsType.Settings);
        tuned.Damping *= 1.3f;
        tuned.LateralFriction *= 1.3f;
        tuned.BrakeFriction *= 1.2f;
        return tuned;
    }

    /// <summary>Scales springs and tyres to a mass in kilograms and a height in metres.</summary>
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
