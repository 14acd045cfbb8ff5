using System.Numerics;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Turns the sides of tiles. What is no single side stays as it is.</summary>
public static class FlagUtils
{
    /// <summary>In the order in which neighbours are looked at.</summary>
    internal static readonly ConnectDirection[] Sides =
    [
        ConnectDirection.Left,
        ConnectDirection.Top,
        ConnectDirection.Right,
        ConnectDirection.Bottom
    ];

    public static int CountFlags(int value) => BitOperations.PopCount((uint)value);

    /// <summary>A quarter to the right.</summary>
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
        for (int i = 0; i < flags.Length; i++)
            flags[i] = ShiftFlag(flags[i]);
    }

    public static void ShiftFlags(ConnectDirection[] flags, int count)
    {
        for (int i = 0; i < count; i++)
            ShiftFlags(flags);
    }

    /// <summary>By the whole quarters that are nearest to a yaw in degrees.</summary>
    public static void RotateTileFlags(ConnectDirection[] flags, float yawDegrees) =>
        ShiftFlags(flags, CellUtils.Round((yawDegrees < 0 ? yawDegrees + 360 : yawDegrees) / 90));

    internal static ConnectDirection Join(ConnectDirection[]? flags)
    {
        var joined = ConnectDirection.None;
        foreach (ConnectDirection flag in flags ?? [])
            joined |= flag;
        return joined;
    }

    /// <summary>To the neighbouring cell. None for what is no single side.</summary>
    internal static Cell OffsetOf(ConnectDirection side) => side switch
    {
        ConnectDirection.Left => new(-1, 0),
        ConnectDirection.Top => new(0, 1),
        ConnectDirection.Right => new(1, 0),
        ConnectDirection.Bottom => new(0, -1),
        _ => default,
    };
}
