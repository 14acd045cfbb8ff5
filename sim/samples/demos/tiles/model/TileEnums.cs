namespace Streethaul.Sim.Samples.Demos;

/// <summary>The shape of a tile.</summary>
public enum TemplateType
{
    /// <summary>Turns into any of the next five.</summary>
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

/// <summary>When a tile changes its shape. Somebody may always put another one in its place.</summary>
[Flags]
public enum RecalculationType
{
    None = 0,

    /// <summary>It takes the shape that fits its neighbours.</summary>
    Self = 1,

    /// <summary>It has its neighbours fit it, if they let themselves be changed.</summary>
    Other = 2,

    /// <summary>Neighbours may change it.</summary>
    ByNeighbor = 4,
}
