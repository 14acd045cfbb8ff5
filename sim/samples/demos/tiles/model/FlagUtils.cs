using System.Numerics;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Rotates the sides of tiles. A value that isn't exactly one side stays unchanged.</summary>
public static class FlagUtils
{
    /// <summary>All sides, in the order in which neighbours are checked.</summary>
    internal static readonly ConnectDirection[] Sides =
    [
        ConnectDirection.Left,
        ConnectDirection.Top,
        ConnectDirection.Right,
        ConnectDirection.Bottom
    ];

    public static int CountFlags(int value) => BitOperations.PopCount((uint)value);

    /// <summary>Rotates by a quarter turn to the right.</summary>
    public static ConnectDirection ShiftFlag(ConnectDirection flag) => flag switch
    {
        ConnectDirection.Left => ConnectDirection.Top,
        ConnectDirection.Top => ConnectDirection.Right,
        ConnectDirection.Right => ConnectDirection.Bottom,
        ConnectDirection.Bottom => ConnectDirection.Left,
        _ => flag,
    };

    public static ConnectDirection GetOppositeFlag(ConnectDirection flag) => ShiftFlag(ShiftFlag(flag));

    public static void ShiftFlags(ConnectDirection[] flags)
    {
        for (var i = 0; i < flags.Length; i++)
            flags[i] = ShiftFlag(flags[i]);
    }

    public static void ShiftFlags(ConnectDirection[] flags, int count)
    {
        for (var i = 0; i < count; i++)
            ShiftFlags(flags);
    }

    /// <summary>Rotates by an angle in degrees, rounded to quarter turns.</summary>
    public static void RotateTileFlags(ConnectDirection[] flags, float yawDegrees) =>
        ShiftFlags(flags, (int)MathF.Round((yawDegrees < 0 ? yawDegrees + 360 : yawDegrees) / 90));

    internal static ConnectDirection Join(ConnectDirection[]? flags)
    {
        var joined = ConnectDirection.None;
        foreach (var flag in flags ?? [])
            joined |= flag;
        return joined;
    }

    /// <summary>The offset to the neighbouring cell at this side. Zero for a value that isn't exactly one side.</summary>
    internal static Cell OffsetOf(ConnectDirection side) => side switch
    {
        ConnectDirection.Left => new(-1, 0),
        ConnectDirection.Top => new(0, 1),
        ConnectDirection.Right => new(1, 0),
        ConnectDirection.Bottom => new(0, -1),
        _ => default,
    };
}
