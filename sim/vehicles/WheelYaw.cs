namespace Streethaul.Sim.Vehicles;

static class WheelYaw
{
    /// <summary>
    /// The wheel's rotation about the vertical axis of its parent, from 0 to 2π radians. If the angle is above a limit, callers take the
    /// wheel for one that is mounted the other way round. That includes each wheel that is turned to the left, even slightly.
    /// </summary>
    internal static float Of(Transform wheel)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, wheel.LocalRotation);
        var yaw = MathF.Atan2(forward.X, forward.Z);
        return yaw < 0 ? yaw + 2 * MathF.PI : yaw;
    }
}
