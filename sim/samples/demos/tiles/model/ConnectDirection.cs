namespace Streethaul.Sim.Samples.Demos;

/// <summary>The sides of a tile at which its roads end. They are connected to neighbouring tiles there.</summary>
[Flags]
public enum ConnectDirection
{
    None = 0,

    /// <summary>West.</summary>
    Left = 1,

    /// <summary>North.</summary>
    Top = 2,
    Right = 4,
    Bottom = 8,
}
