/*
 * Builds up forces along and across a car without throttle until they cancel gravity's pull on
 * those axes, and tells when the car may sleep. TickFixed calls Update after CalcData has
 * refreshed the motion, then reads HasSettled. Forces and standing time carry over between steps,
 * so TurnedOn clears them for the hull's next car.
 */
namespace Streethaul.Sim.Vehicles;

/// <summary>Holds a car in place while its throttle is 0, also on a slope.</summary>
struct HoldingForces
{
    const float Still = 0.15f, StillAngularDamping = 50, StillLinearDamping = 2;

    /// <summary>A car sleeps after it has stood still for this long, in seconds.</summary>
    const float SettlingTime = 1;

    float forceAlong, forceAcross; // newtons
    float stillFor; // seconds

    /// <summary>
    /// Update doesn't run while the car rests, so this stays true during sleep. A car that is woken
    /// but hardly moves therefore sleeps again in the same step.
    /// </summary>
    public readonly bool HasSettled => stillFor >= SettlingTime;

    public void Update(ArcadeVehicleController car)
    {
        ref var motion = ref car.motion;
        if (motion.HasInput)
        {
            stillFor = 0;
            var step = motion.Mass * motion.FixedDt * MathF.Max(car.m_ForwardRelaxMultiplier, car.m_LateralRelaxMultiplier);
            // The forces fade here without being applied, so a short touch of the throttle leaves
            // part of them to resume from.
            forceAlong = Towards(forceAlong, 0, step);
            forceAcross = Towards(forceAcross, 0, step);
            Damp(car.Rigidbody!, 0, 0);
            return;
        }
        if (!motion.AnyWheelGrounded)
        {
            stillFor = 0;
            forceAlong = 0;
            forceAcross = 0;
            return;
        }
        var (forward, side, speed) = Axes(car);
        var sideSpeed = MathF.Abs(Vector3.Dot(side, motion.Velocity));
        Hold(
            car,
            forward,
            speed,
            ref forceAlong,
            car.m_UseForwardTransientForce && speed < car.m_MinTransientForwardSpeed,
            car.m_ForwardRelaxMultiplier);
        Hold(
            car,
            side,
            sideSpeed,
            ref forceAcross,
            car.m_UseLateralTransientForce && sideSpeed < car.m_MinTransientLateralSpeed,
            car.m_LateralRelaxMultiplier);
        var isStill = speed < Still && sideSpeed < Still;
        stillFor = isStill ? stillFor + motion.FixedDt : 0;
        Damp(car.Rigidbody!, isStill ? StillAngularDamping : 0, isStill ? StillLinearDamping : 0);
    }

    /// <summary>For a two-wheeler that steers, the forward axis is halfway between its heading and that of its front wheel.</summary>
    static (Vector3 Forward, Vector3 Side, float Speed) Axes(ArcadeVehicleController car)
    {
        ref var motion = ref car.motion;
        if (!car.IsMotorcycle || MathF.Abs(car.Steering) <= 0.01f)
            return (motion.Forward, motion.Right, motion.Speed);
        var steering = Quaternion.CreateFromAxisAngle(motion.Up, Rotations.Radians(motion.SteeringPower * car.Steering * car.m_SteerAngle));
        // The sum of two unit vectors points halfway between them: a wheel turned by 20 degrees
        // turns the axis by 10.
        var forward = (motion.Forward + Vector3.Transform(motion.Forward, steering)).Normalized();
        return (forward, Vector3.Cross(motion.Up, forward), MathF.Abs(Vector3.Dot(forward, motion.Velocity)));
    }

    static void Hold(ArcadeVehicleController car, Vector3 axis, float speed, ref float force, bool holds, float relax)
    {
        ref var motion = ref car.motion;
        if (!holds)
        {
            force = Towards(force, 0, motion.Mass * motion.FixedDt * relax);
            return;
        }
        // With the nose up by 10 degrees, gravity of 9.81 pulls back with 1.7 newtons per
        // kilogram, so the target is as much forwards.
        var target = -Vector3.Dot(axis, PhysicsWorld.Of(car.Host).Gravity) * motion.Mass;
        // A faster slide builds the force faster; the minimum of 0.05 lets it reach the target
        // even when the car stands.
        force = Towards(force, target, motion.Mass * MathF.Max(speed, 0.05f) * motion.FixedDt * relax);
        car.Rigidbody!.AddForce(axis * force);
    }

    static void Damp(Body body, float angular, float linear)
    {
        if (body.AngularDamping != angular)
            body.AngularDamping = angular;
        if (body.LinearDamping != linear)
            body.LinearDamping = linear;
    }

    /// <summary>
    /// A negative step would make Math.Clamp throw.
    /// </summary>
    static float Towards(float from, float to, float step) => from + Math.Clamp(to - from, -step, step);
}
