namespace Streethaul.Features;

/// <summary>What a junction is by its number of roads.</summary>
public enum JunctionType
{
    T_Junction,
    CrossJunction,

    /// <summary>Two roads: one goes on as the other.</summary>
    Simple,

    /// <summary>Five roads or more.</summary>
    MultiJunction,
    Invalid,
}
