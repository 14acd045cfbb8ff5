/*
 * Rounds a dragged line's position to a grid on the ground and its direction to steps of yaw, each
 * by its own snap type in the preset.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Snaps a line of parking places that is being dragged, relative to the road piece.</summary>
public static class ParkingSnapping
{
    public static Vector3 SnapPosition(this ParkingLineSettings settings, Vector3 position)
    {
        if (settings.PositionSnapType == ParkingPositionSnapType.Disabled || settings.PositionSnap <= 0)
            return position;
        // With a grid of 2 m and an offset of 0.5, X = 3.8 gives 1.65 cells, rounded to 2, and so
        // 4.5. The height is kept.
        var cells = (position - settings.SnapOffset) / settings.PositionSnap;
        var line = new Vector3(MathF.Round(cells.X), 0, MathF.Round(cells.Z));
        return (line * settings.PositionSnap + settings.SnapOffset) with { Y = position.Y };
    }

    public static Vector3 SnapDirection(this ParkingLineSettings settings, Vector3 direction)
    {
        var step = settings.RotationSnapType switch
        {
            ParkingRotationSnapType.RightCorner => 90,
            ParkingRotationSnapType.Custom => settings.RotationSnapAngle,
            _ => 0,
        };
        if (step <= 0)
            return direction.OnGround().Normalized();
        // Yaw is 0 along +Z, so at a step of 90, a yaw of 50 becomes 90.
        var yaw = Rotations.Degrees(MathF.Atan2(direction.X, direction.Z));
        return Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(MathF.Round(yaw / step) * step));
    }
}
