namespace Streethaul.Sim.Samples.Demos;

/// <summary>The cells below something that has been turned, whether it is a tile or only its preview.</summary>
static class Footprint
{
    /// <summary>Degrees, clockwise from north, 0 to 360.</summary>
    public static float YawOf(Quaternion rotation)
    {
        Vector3 forward = Vector3.Transform(Vector3.UnitZ, rotation);
        float yaw = Rotations.Degrees(MathF.Atan2(forward.X, forward.Z));
        return yaw < 0 ? yaw + 360 : yaw;
    }

    /// <summary>By a quarter, so that width and depth change places.</summary>
    public static bool IsRotated(Quaternion rotation) => CellUtils.Round(YawOf(rotation)) % 180 != 0;

    public static Cell SizeOf(Cell cellSize, Quaternion rotation) => IsRotated(rotation) ? new(cellSize.Y, cellSize.X) : cellSize;
}
