namespace Streethaul.Content;

/// <summary>The colours that models share.</summary>
public static class Palette
{
    public static readonly Color
        Glass = Color.Hex("27374a"), Dark = Color.Hex("23262b"), Tyre = Color.Hex("1d1f22"), Rim = Color.Hex("c3c8cc"),
        Steel = Color.Hex("8d959c"), White = Color.Hex("f2f2ee"), Pole = Color.Hex("4b545c"), Wood = Color.Hex("b97a45"),
        SignRed = Color.Hex("d8323a"), Orange = Color.Hex("f0682f"), Bark = Color.Hex("7a5a3c");

    public static readonly Color
        Headlamp = Lamp("fff4cf"), TailLamp = Lamp("d8323a"), Indicator = Lamp("ff9a2e"), LitWindow = Lamp("f3d58a");

    /// <summary>Marks a face that gets the colour of the object's paint, darkened to the given share.</summary>
    public static Color Painted(float shade = 1) => new(shade, shade, shade, Surface.Painted);

    static Color Lamp(string hex) => Color.Hex(hex).WithAlpha(Surface.Lamp);
}
