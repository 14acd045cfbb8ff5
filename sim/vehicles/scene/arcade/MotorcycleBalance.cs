/*
 * Turns a two-wheeler's up axis towards a target made of the ground's slope and the lean for the
 * steering, by changing its angular velocity directly, so mass plays no part.
 */
namespace Streethaul.Sim.Vehicles;

/// <summary>Keeps two-wheelers upright and leans them into turns.</summary>
static class MotorcycleBalance
{
    /// <summary>Below this speed, in metres a second, the vehicle adapts to the slope of the ground.</summary>
    const float SlowSpeed = 3;
    const float SpinDamping = 0.15f;

    public static void Update(ArcadeVehicleController car)
    {
        ref var motion = ref car.motion;
        // The lean grows up to 2 m/s: at 1 m/s, full steering with a maximum of 15 degrees gives
        // 7.5.
        var lean = Rotations.Radians(car.Steering * car.m_MaxLeanAngle * Math.Clamp(motion.Speed * 0.5f, 0, 1));
        var up = Vector3.Transform(TargetUp(car), Quaternion.CreateFromAxisAngle(motion.Forward, -lean));
        var spin = motion.Forward * Vector3.Dot(motion.AngularVelocity, motion.Forward);
        // Only the spin about the forward axis is damped, so steering isn't slowed.
        var acceleration = Vector3.Cross(motion.Up, up) * car.m_BalanceStrength - spin * (car.m_BalanceStrength * SpinDamping);
        car.Rigidbody!.AngularVelocity += acceleration * motion.FixedDt;
    }

    static Vector3 TargetUp(ArcadeVehicleController car)
    {
        if (car.Speed >= SlowSpeed)
            return Vector3.UnitY;
        var normal = Vector3.Zero;
        foreach (var wheel in car.allWheels)
            if (car.IsGrounded(wheel))
                normal += wheel.Normal;
        normal = normal.Normalized();
        if (normal == Vector3.Zero)
            return Vector3.UnitY;
        // At 1.5 m/s half the slope counts, and at SlowSpeed none, so the target doesn't jump
        // there.
        var tilt = Quaternion.Slerp(Quaternion.Identity, Rotations.Between(Vector3.UnitY, normal), 1 - car.Speed / SlowSpeed);
        return Vector3.Transform(Vector3.UnitY, tilt);
    }
}
