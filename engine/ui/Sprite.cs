namespace Streethaul.Engine;

/// <summary>A picture for an <see cref="Image"/>: either an icon of the icon font, which is sharp at any size, or a texture.</summary>
public sealed record Sprite
{
    Sprite(int icon, Texture? texture)
    {
        Icon = icon;
        Texture = texture;
    }

    /// <summary>The icon's code point in the icon font; 0 for a texture.</summary>
    public int Icon { get; }
    public Texture? Texture { get; }

    public static Sprite OfIcon(int codePoint) => new(codePoint, null);
    public static Sprite Of(Texture texture) => new(0, texture);
}
