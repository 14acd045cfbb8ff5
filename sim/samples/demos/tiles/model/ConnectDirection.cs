namespace Streethaul.Sim.Samples.Demos;

/// <summary>The sides of a tile at which its roads end and are connected to neighbouring tiles.</summary>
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
