using System.Globalization;

namespace Streethaul.Engine;

/// <summary>The style of the next letters: the label's own, as changed by the tags before them.</summary>
struct TextStyle
{
    public bool IsBold, IsUnderlined;

    /// <summary>Font size in canvas units.</summary>
    public float Size;

    /// <summary>The colour, or null for the label's own.</summary>
    public Color? Color;
}

/// <summary>
/// Reads a text letter by letter and applies its tags: b, u, br, size=N, color=#RRGGBB or a name, sprite=N. Anything
/// else in angle brackets is ordinary text.
/// </summary>
ref struct TextMarkup(ReadOnlySpan<char> text, TextStyle style)
{
    /// <summary>Code points from here on stand for pictures: N more than this is the picture of the tag sprite=N.</summary>
    public const int FirstSprite = 0x200000;

    static readonly Dictionary<string, Color> colors = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = Color.Hex("#E5484D"), ["green"] = Color.Hex("#75DB32"), ["blue"] = Color.Hex("#3D8BFF"),
        ["yellow"] = Color.Hex("#FFC646"), ["orange"] = Color.Hex("#FF8A3D"), ["grey"] = Color.Hex("#A0AAB6"),
        ["white"] = Color.White, ["black"] = Color.Black,
    };

    readonly ReadOnlySpan<char> text = text;
    readonly TextStyle plain = style;
    int at;

    public TextStyle Style = style;

    /// <summary>The next code point, '\n' for a line break, or -1 at the end.</summary>
    public int Next()
    {
        while (at < text.Length)
        {
            if (text[at] == '<'
                && text[at..].IndexOf('>') is > 1 and var length
                && ApplyTag(text.Slice(at + 1, length - 1), out var letter))
            {
                at += length + 1;
                if (letter != 0)
                    return letter;
                continue;
            }
            if (char.IsHighSurrogate(text[at]) && at + 1 < text.Length && char.IsLowSurrogate(text[at + 1]))
            {
                at += 2;
                return char.ConvertToUtf32(text[at - 2], text[at - 1]);
            }
            return text[at++];
        }
        return -1;
    }

    bool ApplyTag(ReadOnlySpan<char> tag, out int letter)
    {
        letter = 0;
        var equals = tag.IndexOf('=');
        var value = equals < 0 ? default : tag[(equals + 1)..];
        switch (equals < 0 ? tag : tag[..equals])
        {
            case "b":
                Style.IsBold = true;
                return true;
            case "/b":
                Style.IsBold = plain.IsBold;
                return true;
            case "u":
                Style.IsUnderlined = true;
                return true;
            case "/u":
                Style.IsUnderlined = false;
                return true;
            case "br":
                letter = '\n';
                return true;
            case "size":
                if (!float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var size))
                    return false;
                Style.Size = size;
                return true;
            case "/size":
                Style.Size = plain.Size;
                return true;
            case "color":
                return FindColor(value);
            case "/color":
                Style.Color = plain.Color;
                return true;
            case "sprite":
                if (!int.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out var number) || number > 0xFFFF)
                    return false;
                letter = FirstSprite + number;
                return true;
            default:
                return false;
        }
    }

    bool FindColor(ReadOnlySpan<char> value)
    {
        if (value is ['#', _, _, _, _, _, _]
            && uint.TryParse(value[1..], NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var rgb))
            Style.Color = new Color((rgb >> 16) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f);
        else if (colors.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(value, out var named))
            Style.Color = named;
        else
            return false;
        return true;
    }
}
