namespace Streethaul.Content;

/// <summary>What tells people apart. The upper clothes take the object's "_Color".</summary>
public readonly record struct PersonLook(Color Skin, Color Hair, Color Trousers, float Height = 1, bool HasLongHair = false, bool HasBackpack = false)
{
    public static readonly PersonLook[] All =
    [
        new(Color.Hex("e8b48c"), Color.Hex("4a2f20"), Color.Hex("4a6390")),
        new(Color.Hex("f0c6a2"), Color.Hex("c89b5c"), Color.Hex("a08a6e"), Height: 0.94f, HasLongHair: true),
        new(Color.Hex("8d5f43"), Color.Hex("1f1a18"), Color.Hex("6a7482"), Height: 1.03f, HasBackpack: true),
        new(Color.Hex("c98d66"), Color.Hex("2d211c"), Color.Hex("8a4552"), Height: 0.96f, HasLongHair: true),
        new(Color.Hex("eec09a"), Color.Hex("8f8f8f"), Color.Hex("7d8a5f"), Height: 0.98f),
        new(Color.Hex("b57a54"), Color.Hex("3a2a22"), Color.Hex("d8cfbd"), Height: 0.97f, HasLongHair: true, HasBackpack: true),
    ];

    public static readonly Color[] Shirts =
    [
        Color.Hex("e0633a"), Color.Hex("3f8f8a"), Color.Hex("e6c14a"), Color.Hex("7a5ea8"), Color.Hex("d9d6cc"), Color.Hex("c2455a"), Color.Hex("4a6fa5"),
    ];
}
