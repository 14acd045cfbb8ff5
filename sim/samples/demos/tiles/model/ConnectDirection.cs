namespace Streethaul.Sim.Samples.Demos;

/// <summary>Sides through which roads leave a tile.</summary>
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
