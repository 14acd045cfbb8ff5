namespace Streethaul.Sim.Vehicles;

static class WheelYaw
{
    /// <summary>
    /// Returns 0 to 2π radians, so that a wheel that is turned to the left, even by the smallest angle, counts as mounted the other way
    /// round.
    /// </summary>
    internal static float Of(Transform wheel)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, wheel.LocalRotation);
        var yaw = MathF.Atan2(forward.X, forward.Z);
        return yaw < 0 ? yaw + 2 * MathF.PI : yaw;
    }
}
