namespace Streethaul.Sim.Samples.Demos;

/// <summary>The shape of a tile.</summary>
public enum TemplateType
{
    /// <summary>A tile that changes into one of the next five shapes, as its neighbours require.</summary>
    Default = 0,
    Straight = 1,
    Turn = 2,
    TCross = 3,
    Cross = 4,
    DeadEnd = 5,
    Custom1 = 6,
    Custom2 = 7,
    Custom3 = 8,
    Custom4 = 9,
    Custom5 = 10,
    Custom6 = 11,
    Custom7 = 12,
}

/// <summary>When a tile changes its shape by itself. The player can replace any tile.</summary>
[Flags]
public enum RecalculationType
{
    None = 0,

    /// <summary>The tile takes the shape that fits its neighbours when it is placed.</summary>
    Self = 1,

    /// <summary>The tile changes the shapes of its neighbours, if they have <see cref="ByNeighbor"/>.</summary>
    Other = 2,

    /// <summary>Neighbours can change the shape of the tile.</summary>
    ByNeighbor = 4,
}
