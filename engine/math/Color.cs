/*
 * Holds a colour as four floats and converts it from text and to and from packed bytes. Text goes
 * through TryHex, which Hex turns into an exception on failure and TryHtml extends with names and
 * short forms. Arithmetic doesn't limit the parts to 0 to 1; only ToBytes does, while packing.
 */
using System.Globalization;
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Red, green, blue and alpha from 0 to 1, as shown on the screen (sRGB).</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0),
        Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    /// <summary>Reads "#RRGGBB" or "#RRGGBBAA".</summary>
    public static Color Hex(string text) =>
        TryHex(text, out var color) ? color : throw new FormatException($"'{text}' is no colour: write #RRGGBB or #RRGGBBAA.");

    public static bool TryHex(string text, out Color color)
    {
        color = default;
        // The # is optional here.
        var digits = text.AsSpan().TrimStart('#');
        if (digits.Length is not (6 or 8) || !uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value))
            return false;
        // Six digits get an opaque alpha as their lowest byte, so both lengths are split alike:
        // FF8000 becomes FF8000FF, which gives 1, 128/255, 0 and 1.
        if (digits.Length == 6)
            value = value << 8 | 0xFF;
        color = new Color((value >> 24) / 255f, (value >> 16 & 255) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f);
        return true;
    }

    /// <summary>Also reads a colour's English name, and the short form with one digit for each part, as web pages and maps do.</summary>
    public static bool TryHtml(string text, out Color color)
    {
        // .NET knows these names only in the spelling "gray". An unknown name doesn't throw, but
        // gives a colour that isn't a known one. System colours are refused below, since they
        // depend on the desktop's settings.
        var named = System.Drawing.Color.FromName(text.Replace("grey", "gray", StringComparison.OrdinalIgnoreCase));
        if (named is { IsKnownColor: true, IsSystemColor: false })
        {
            color = new Color(named.R / 255f, named.G / 255f, named.B / 255f, named.A / 255f);
            return true;
        }
        // Doubles each digit after the #, so #F80 is read as FF8800.
        var isShort = text is ['#', _, _, _] or ['#', _, _, _, _];
        return TryHex(isShort ? string.Concat(text.Skip(1).Select(static digit => $"{digit}{digit}")) : text, out color);
    }

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color Lerp(Color a, Color b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    /// <summary>
    /// Scales only the brightness and keeps alpha, unlike the product of two colours below.
    /// </summary>
    public static Color operator *(Color c, float k) => new(c.R * k, c.G * k, c.B * k, c.A);
    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public Vector4 ToVector() => new(R, G, B, A);

    /// <summary>Four bytes in the order red, green, blue, alpha.</summary>
    public uint ToBytes() => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    public static Color FromBytes(uint bytes) =>
        new((bytes & 255) / 255f, (bytes >> 8 & 255) / 255f, (bytes >> 16 & 255) / 255f, (bytes >> 24) / 255f);

    /// <summary>
    /// Adding 0.5 rounds to the nearest byte, as the cast cuts off decimals: 0.5 gives 127.5 + 0.5
    /// = 128. NaN is replaced first because Clamp would let it through.
    /// </summary>
    static uint Byte(float value) => (uint)(Math.Clamp(float.IsNaN(value) ? 0 : value, 0, 1) * 255 + 0.5f);
}
