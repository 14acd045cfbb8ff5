namespace Streethaul.Content;

public enum Sleeves { Long, Short, None }

public enum Legwear { Trousers, Shorts, Skirt }

public enum Haircut { Short, Bob, Long, Bun, Ponytail, Bald }

public enum Headgear { None, Cap, Beanie, SunHat, Helmet, Headscarf }

public enum Bag { None, Backpack, Satchel, Briefcase, Shopping }

/// <summary>
/// What a person is like and wears. It has to tell people apart from the other side of a street, so large pieces differ first.
/// </summary>
public sealed record PersonLook(string Name, PersonBuild Build)
{
    public required Color Skin { get; init; }
    public required Color Hair { get; init; }
    public required Color Top { get; init; }
    public required Color Bottom { get; init; }
    public Color Shoes { get; init; } = Color.Hex("3b3838");

    public Haircut Haircut { get; init; }
    public Sleeves Sleeves { get; init; }
    public Legwear Legwear { get; init; }

    /// <summary>Reaches over the thighs.</summary>
    public bool HasCoat { get; init; }

    /// <summary>A stripe down the front of an open jacket, and what is under it.</summary>
    public Color? Shirt { get; init; }

    /// <summary>Bright bands round the chest, as workers wear them.</summary>
    public Color? Bands { get; init; }

    /// <summary>Hands that can hold something.</summary>
    public bool HasFists { get; init; }

    public Headgear Headgear { get; init; }
    public Color HeadgearColor { get; init; }
    public Bag Bag { get; init; }
    public Color BagColor { get; init; }
}
