/*
 * Turns each wheel's ray hit into spring forces on the car's body. For each wheel, Update lets
 * CastSpring store the length, velocity and force points in WheelData, then adds spring and
 * anti-roll force along the normal. TyreForces later applies its forces at the stored
 * WorldForcePoint.
 */
namespace Streethaul.Sim.Vehicles;

using WheelData = ArcadeVehicleController.WheelData;

/// <summary>The springs that carry the car.</summary>
static class Suspension
{
    public static void Update(ArcadeVehicleController car)
    {
        foreach (var wheel in car.allWheels)
        {
            CastSpring(car, wheel);
            var spring = SpringMath.CalculateForceDamped(wheel.CurrentSuspensionLength, wheel.CurrentSpringVelocity, car.m_SpringRestLength,
                car.m_SpringStrength * wheel.SpringScaleFactor, car.m_SpringDamper * wheel.SpringScaleFactor);
            car.Rigidbody!.AddForce(wheel.Normal * (spring + AntiRoll(car, wheel)), wheel.WorldSpringPoint);
        }
    }

    static void CastSpring(ArcadeVehicleController car, WheelData wheel)
    {
        ref var motion = ref car.motion;
        // A hit point of exactly zero counts as no ground, and the spring then takes its rest
        // length.
        var isOnGround = wheel.Hit.Point != Vector3.Zero;
        var length = isOnGround ? wheel.Hit.Distance - car.wheelRadius : car.m_SpringRestLength;
        motion.AnyWheelGrounded |= isOnGround;
        wheel.Normal = isOnGround ? wheel.Hit.Normal : motion.Up;
        // Must precede the next assignment, which overwrites the old length. Shrinking from 0.5 to
        // 0.4 in 0.02 s gives -5.
        wheel.CurrentSpringVelocity = (length - wheel.CurrentSuspensionLength) / motion.FixedDt;
        wheel.CurrentSuspensionLength = length;
        wheel.WorldForceOffset = motion.ToWorld(wheel.SpringOriginLocalPos + new Vector3(0, ForceHeight(car) - length, 0));
        wheel.WorldForcePoint = motion.Position + wheel.WorldForceOffset;
    }

    /// <summary>How far above the wheel's centre the forces act, in metres.</summary>
    static float ForceHeight(ArcadeVehicleController car) => car.applyForceOffsetType switch
    {
        ApplyForceOffsetType.Custom => car.applyForceOffset,
        ApplyForceOffsetType.WheelSurfacePoint => -car.wheelRadius,
        _ => 0,
    };

    /// <summary>
    /// Pushes up the more compressed wheel of a pair: travel -0.2 here and 0 opposite gives +0.2
    /// times antiRollForce.
    /// </summary>
    static float AntiRoll(ArcadeVehicleController car, WheelData wheel) =>
        car.antiRollForce > 0 && wheel.PairedAxleWheelIndex >= 0
            ? (Travel(car, car.allWheels[wheel.PairedAxleWheelIndex]) - Travel(car, wheel)) * car.antiRollForce
            : 0;

    /// <summary>
    /// Negative when compressed, 0 at rest length, 1 in the air.
    /// </summary>
    static float Travel(ArcadeVehicleController car, WheelData wheel) =>
        car.IsGrounded(wheel) ? (wheel.CurrentSuspensionLength - car.m_SpringRestLength) / car.m_SpringRestLength : 1;
}
