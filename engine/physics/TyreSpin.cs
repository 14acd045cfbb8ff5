namespace Streethaul.Engine;

/// <summary>Calculates the rotation of one wheel in a step, as motor, brake and road act on it.</summary>
static class TyreSpin
{
    /// <param name="rolling">The vehicle's speed along the wheel at the contact with the ground, in metres per second.</param>
    /// <param name="load">The load on the tyre over this step, in newton seconds.</param>
    /// <param name="mass">The share of the vehicle's mass that this wheel has to move.</param>
    /// <returns>The impulse along the wheel with which the road pushes the vehicle.</returns>
    public static float Turn(SuspensionWheel wheel, float rolling, float load, float mass, int substeps, float seconds, float restTorque)
    {
        var inertia = 0.5f * wheel.Mass * wheel.Radius * wheel.Radius;
        var part = seconds / substeps;
        var brake = (wheel.BrakeTorque + restTorque) * part;
        var motor = wheel.MotorTorque * part;
        var total = 0f;
        for (var i = 0; i < substeps; i++)
        {
            var slip = MathF.Abs(wheel.Spin * wheel.Radius - rolling) / Math.Max(MathF.Abs(rolling), 1);
            var most = wheel.ForwardGrip.Most(slip) * load / substeps;
            wheel.Spin += motor / inertia;
            // This impulse would stop the vehicle.
            var impulse = Math.Clamp(-rolling * mass, -most, most);
            // The brake blocks the wheel if it is stronger than the wheel's momentum and the road's push together.
            if (brake > 0 && MathF.Abs(wheel.Spin * inertia - impulse * wheel.Radius) <= brake)
            {
                wheel.Spin = 0;
            }
            else
            {
                wheel.Spin -= Math.Clamp(wheel.Spin * inertia, -brake, brake) / inertia;
                var slide = wheel.Spin * wheel.Radius - rolling;
                // This one ends the sliding: both the wheel and the vehicle give way.
                impulse = Math.Clamp(slide / (wheel.Radius * wheel.Radius / inertia + 1 / mass), -most, most);
                wheel.Spin -= impulse * wheel.Radius / inertia;
            }
            rolling += impulse / mass;
            total += impulse;
        }
        return total;
    }
}
