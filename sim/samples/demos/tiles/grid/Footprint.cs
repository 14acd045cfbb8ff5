namespace Streethaul.Sim.Samples.Demos;

/// <summary>Calculates the direction of a rotated tile or preview, and how many cells it covers along x and z.</summary>
static class Footprint
{
    /// <summary>The direction in degrees, clockwise from north, from 0 to 360.</summary>
    public static float YawOf(Quaternion rotation)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        var yaw = Rotations.Degrees(MathF.Atan2(forward.X, forward.Z));
        return yaw < 0 ? yaw + 360 : yaw;
    }

    /// <summary>The direction in quarter turns, clockwise from north, from 0 to 3.</summary>
    public static int QuarterTurnsOf(Quaternion rotation) => (int)MathF.Round(YawOf(rotation) / 90) % 4;

    /// <summary>Whether the rotation exchanges width and depth, as a quarter turn does.</summary>
    public static bool IsRotated(Quaternion rotation) => (int)MathF.Round(YawOf(rotation)) % 180 != 0;

    public static Cell SizeOf(Cell cellSize, Quaternion rotation) => IsRotated(rotation) ? new(cellSize.Y, cellSize.X) : cellSize;
}
