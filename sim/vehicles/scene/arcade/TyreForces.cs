namespace Streethaul.Sim.Vehicles;

using WheelData = ArcadeVehicleController.WheelData;

/// <summary>The forces of the wheels on the ground: grip, drive and brakes.</summary>
static class TyreForces
{
    /// <summary>Metres a second.</summary>
    const float AlmostStoppingSpeed = 2;
    const float AlmostStoppingBrakingRatio = 1, NoAccelerationBrakingRatio = 0.1f;

    static Vector3 RollDirection(in CarMotion motion, WheelData wheel) =>
        wheel.IsSteering ? Vector3.Transform(motion.Forward, motion.Steering) : motion.Forward;

    public static void UpdateSteering(ArcadeVehicleController car)
    {
        ref var motion = ref car.motion;
        foreach (var wheel in car.allWheels)
        {
            if (!car.IsGrounded(wheel))
                continue;
            var across = Vector3.Cross(motion.Up, RollDirection(motion, wheel));
            Hold(car, wheel, across, car.GetWheelGripFactor(wheel));
        }
    }

    public static void UpdateAccelerate(ArcadeVehicleController car)
    {
        ref var motion = ref car.motion;
        if (!motion.HasInput || motion.Speed > (motion.ForwardSpeed > 0 ? car.MaxSpeed : car.MaxReverseSpeed))
            return;
        foreach (var wheel in car.accWheels)
            if (car.IsGrounded(wheel))
                car.Rigidbody!.AddForce(RollDirection(motion, wheel) * (car.Throttle * car.m_AcceleratePower), wheel.WorldForcePoint);
    }

    public static void UpdateBrakes(ArcadeVehicleController car)
    {
        ref var motion = ref car.motion;
        var rate = Ratio(car) * car.m_BrakesPower;
        if (motion.Speed < AlmostStoppingSpeed && !motion.HasInput)
            rate += car.m_StoppedBrakesPower;
        if (car.Handbrake)
            rate += car.m_HandBrakesPower;
        if (rate == 0)
            return;
        var most = MostBraking(car) / car.brakeWheels.Count;
        foreach (var wheel in car.brakeWheels)
            if (car.IsGrounded(wheel))
                Hold(car, wheel, RollDirection(motion, wheel), rate, most);
    }

    /// <summary>
    /// Metres per second squared that the brakes may reach. An engine that turns the wheels the other way slows the car down as well.
    /// </summary>
    static float MostBraking(ArcadeVehicleController car)
    {
        ref var motion = ref car.motion;
        var pedal = Pedal(car);
        var handbrake = car.Handbrake || !motion.HasInput ? 1 : 0;
        var engine = pedal * car.m_AcceleratePower * car.accWheels.Count / motion.Mass;
        return MathF.Max(car.m_MostBraking * (pedal + handbrake) - engine, 0);
    }

    static float Ratio(ArcadeVehicleController car)
    {
        ref var motion = ref car.motion;
        if (motion.Speed < AlmostStoppingSpeed)
            return motion.HasInput ? 0 : AlmostStoppingBrakingRatio;
        if (!motion.HasInput)
            return NoAccelerationBrakingRatio;
        return Pedal(car);
    }

    /// <summary>How far the brake pedal is pressed: throttle against the direction in which the car drives brakes it.</summary>
    static float Pedal(ArcadeVehicleController car) => car.Throttle * car.motion.ForwardSpeed < 0 ? MathF.Abs(car.Throttle) : 0;

    /// <summary>Reduces the wheel's velocity along an axis.</summary>
    /// <param name="rate">The share of the velocity that is removed in a second.</param>
    /// <param name="most">Metres per second squared by which this wheel changes the car's speed at most.</param>
    static void Hold(ArcadeVehicleController car, WheelData wheel, Vector3 axis, float rate, float most = float.PositiveInfinity)
    {
        ref var motion = ref car.motion;
        var slide = Vector3.Dot(axis, motion.PointVelocity(wheel));
        var braking = Math.Clamp(-slide * rate, -most, most);
        car.Rigidbody!.AddImpulse(axis * (braking * motion.FixedDt * motion.Mass), wheel.WorldForcePoint);
    }
}
