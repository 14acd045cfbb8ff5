namespace Streethaul.Content;

public enum Sleeves { Long, Short, None }

public enum Legwear { Trousers, Shorts, Skirt }

public enum Haircut { Short, Bob, Long, Bun, Ponytail, Bald }

public enum Headgear { None, Cap, Beanie, SunHat, Helmet, Headscarf }

public enum Bag { None, Backpack, Satchel, Briefcase, Shopping }

/// <summary>
/// A person's looks and clothes. People must look different even from across the street, so most of these values change something large,
/// such as a coat, a skirt or a bag.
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

    /// <summary>Whether the person wears a coat that covers the thighs.</summary>
    public bool HasCoat { get; init; }

    /// <summary>Colour of the shirt that can be seen as a stripe under an open jacket.</summary>
    public Color? Shirt { get; init; }

    /// <summary>Colour of the bright bands round the chest, as on workers' clothes.</summary>
    public Color? Bands { get; init; }

    /// <summary>Whether the clothes are a uniform, which has the same colours for everybody.</summary>
    public bool IsUniform { get; init; }

    /// <summary>Whether the hands are fists, so that they can hold something.</summary>
    public bool HasFists { get; init; }

    public Headgear Headgear { get; init; }
    public Color HeadgearColor { get; init; }
    public Bag Bag { get; init; }
    public Color BagColor { get; init; }
}
