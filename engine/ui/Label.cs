using System.Numerics;
using System.Text;

namespace Streethaul.Engine;

/// <summary>
/// A text with tags (see <see cref="TextMarkup"/>). Unless <see cref="Fits"/> is off, a text that is too long for its rectangle gets a
/// smaller font, and is cut and ends in "…" if it is still too long at the smallest size.
/// </summary>
public sealed class Label : Graphic
{
    const float SmallestFontSize = 14; // canvas units

    char[] text = [];
    int length;
    float size = 20, lineHeight = 1.2f, scale = 1, shrink = 1;
    bool isBold, wraps, isCut, fits = true;
    Vector2 align = Anchor.Left;
    Color? firstLineColor, unitColor;

    public float FontSize
    {
        get => size;
        set
        {
            Change(ref size, value);
            shrink = 1;
        }
    }

    public bool IsBold
    {
        get => isBold;
        set
        {
            Change(ref isBold, value);
            shrink = 1;
        }
    }

    /// <summary>Multiplies all font sizes, also those that tags in the text set.</summary>
    public float TextScale
    {
        get => scale;
        set
        {
            Change(ref scale, value);
            shrink = 1;
        }
    }

    /// <summary>The position of the text in its rectangle, such as <see cref="Anchor.Left"/>.</summary>
    public Vector2 Align { get => align; set => Change(ref align, value); }

    /// <summary>Whether lines are broken at the rectangle's width.</summary>
    public bool Wraps { get => wraps; set => Change(ref wraps, value); }

    /// <summary>The distance between two lines as a share of the font size.</summary>
    public float LineHeight { get => lineHeight; set => Change(ref lineHeight, value); }

    /// <summary>Whether the text is made smaller or cut if it is too long.</summary>
    public bool Fits { get => fits; set => Change(ref fits, value); }

    /// <summary>If set, the first line is a heading: bold and in this colour.</summary>
    public Color? FirstLineColor { get => firstLineColor; set => Change(ref firstLineColor, value); }

    /// <summary>If set, letters that a tag made smaller have this colour and aren't bold, such as the unit behind a number.</summary>
    public Color? UnitColor { get => unitColor; set => Change(ref unitColor, value); }

    /// <summary>Whether the text was cut when it was last drawn, and ends in "…".</summary>
    public bool IsCut => isCut;

    /// <summary>The room that the text took when it was last drawn, in canvas units.</summary>
    public Vector2 TextSize { get; private set; }

    public string Text { get => new(text, 0, length); set => SetText(value); }

    /// <summary>
    /// Whether the text equals this one. Unlike <see cref="Text"/>, it creates no string, so it can be called in every frame.
    /// </summary>
    public bool HasText(ReadOnlySpan<char> value) => value.SequenceEqual(Shown);

    public void SetText(ReadOnlySpan<char> value)
    {
        if (HasText(value))
            return;
        if (text.Length < value.Length)
            text = new char[Math.Max(16, value.Length * 3 / 2)];
        value.CopyTo(text);
        length = value.Length;
        shrink = 1;
        MarkStale();
    }

    /// <summary>Copies the text of a reused builder without creating a string.</summary>
    public void SetText(StringBuilder value)
    {
        var copy = value.Length <= 256 ? stackalloc char[value.Length] : new char[value.Length];
        value.CopyTo(0, copy, value.Length);
        SetText(copy);
    }

    protected override void Draw(UiMesh mesh, GlyphAtlas atlas)
    {
        if (length == 0 || atlas.Face(UiFont.Medium) is null)
            return;
        var layout = atlas.Text;
        Arrange(layout, Size * atlas.Scale, atlas.Scale);
        TextSize = new Vector2(layout.Width, layout.Height) / atlas.Scale;
        var pen = new GlyphPen(mesh, atlas, Matrix);
        var top = (1 - Rect.Pivot.Y) * Size.Y - (Size.Y - layout.Height / atlas.Scale) * (1 - align.Y);
        for (var i = 0; i < layout.Lines.Count; i++)
        {
            var line = layout.Lines[i];
            var left = -Rect.Pivot.X * Size.X + (Size.X - line.Width / atlas.Scale) * align.X;
            DrawLine(mesh, pen, atlas, line, new Vector2(left, top - line.Baseline / atlas.Scale), i == 0 ? firstLineColor : null);
            top -= line.Height / atlas.Scale;
        }
    }

    void Arrange(TextLayout layout, Vector2 room, float pixels)
    {
        isCut = false;
        var style = new TextStyle { IsBold = isBold, Size = size };
        var wrapAt = wraps ? room.X : float.PositiveInfinity;
        layout.Arrange(Shown, style, scale * shrink, wrapAt, lineHeight);
        if (!fits)
            return;
        var least = MathF.Min(1, SmallestFontSize / (size * scale));
        while (IsTooLong(layout, room) && shrink > least)
        {
            shrink = MathF.Max(least, shrink - 1 / (size * scale * pixels));
            layout.Arrange(Shown, style, scale * shrink, wrapAt, lineHeight);
        }
        isCut = IsTooLong(layout, room);
        if (isCut)
            layout.CutTo(room.X, wraps ? room.Y : float.PositiveInfinity);
    }

    ReadOnlySpan<char> Shown => text.AsSpan(0, length);

    /// <summary>A text that doesn't wrap may be higher than its rectangle; only its width is limited.</summary>
    bool IsTooLong(TextLayout layout, Vector2 room) => layout.Width > room.X + 1 || wraps && layout.Height > room.Y + 1;

    void DrawLine(UiMesh mesh, in GlyphPen pen, GlyphAtlas atlas, in TextLine line, Vector2 origin, Color? heading)
    {
        for (var i = line.First; i < line.First + line.Count; i++)
        {
            var letter = atlas.Text.Letters[i];
            if (letter.Code is ' ' or '\t' or 0)
                continue;
            var isUnit = unitColor is not null && letter.Size < (int)(size * scale * shrink * atlas.Scale);
            var own = heading ?? letter.Color ?? (isUnit ? unitColor : null);
            var tint = Tint(own is { } c ? c.WithAlpha(c.A * Color.A) : Color);
            var at = origin + new Vector2(letter.X / atlas.Scale, 0);
            var font = letter.Font == UiFont.Icons ? letter.Font : heading is not null ? UiFont.Bold : isUnit ? UiFont.Medium : letter.Font;
            pen.Draw(font, letter.Code, letter.Size, at, tint);
        }
        DrawUnderlines(mesh, atlas, line, origin);
    }

    void DrawUnderlines(UiMesh mesh, GlyphAtlas atlas, in TextLine line, Vector2 origin)
    {
        for (var i = line.First; i < line.First + line.Count; i++)
        {
            var letter = atlas.Text.Letters[i];
            if (!letter.IsUnderlined)
                continue;
            var end = i;
            while (end + 1 < line.First + line.Count && atlas.Text.Letters[end + 1].IsUnderlined)
                end++;
            var last = atlas.Text.Letters[end];
            var tint = Tint(letter.Color is { } c ? c.WithAlpha(c.A * Color.A) : Color);
            var depth = letter.Size * 0.12f;
            var min = origin + new Vector2(letter.X, -depth - MathF.Max(1, letter.Size / 14f)) / atlas.Scale;
            new UiShapes(mesh, Matrix, atlas.White, tint).Panel(min, origin + new Vector2(last.X + last.Advance, -depth) / atlas.Scale, 0);
            i = end;
        }
    }
}
