namespace Streethaul.Features;

/// <summary>The type of a junction by its number of roads.</summary>
public enum JunctionType
{
    T_Junction,
    CrossJunction,

    /// <summary>Two roads, where one continues the other.</summary>
    Simple,

    /// <summary>Five roads or more.</summary>
    MultiJunction,
    Invalid,
}
