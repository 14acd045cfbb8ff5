/*
 * Turns marked-up text into letters with positions and then trims the result to a box. Arrange
 * reads the code points one by one, measures each at the pen position x, and closes a line at a
 * break, at a wrap and at the end. CutTo works on what Arrange left, so it has to come second.
 * Both lists are cleared and refilled by the next Arrange, so a caller must use or copy them
 * before that.
 */
namespace Streethaul.Engine;

/// <summary>One letter with its position on its line. All lengths are pixels.</summary>
struct Letter
{
    public int Code, Size;
    public UiFont Font;
    public float X, Advance;
    public Color? Color;
    public bool IsUnderlined;
}

/// <summary>
/// First and Count select a range of Letters. Baseline is measured down from the line's top.
/// </summary>
record struct TextLine(int First, int Count, float Width, float Height, float Baseline);

/// <summary>
/// Breaks a text into lines of letters. All labels of an atlas use the same layout in turn, so that a changing text allocates no memory.
/// </summary>
sealed class TextLayout(GlyphAtlas atlas)
{
    const float TabStop = 1.4f, SpriteGap = 0.25f, UnitGap = 0.2f; // shares of the font size
    const int Ellipsis = '…';

    public readonly List<Letter> Letters = [];
    public readonly List<TextLine> Lines = [];

    public float Width { get; private set; }
    public float Height { get; private set; }

    /// <param name="shrink">Factor for all font sizes.</param>
    /// <param name="wrapAt">Width in pixels at which lines break, or infinity.</param>
    public void Arrange(ReadOnlySpan<char> text, in TextStyle style, float shrink, float wrapAt, float lineHeight)
    {
        Letters.Clear();
        Lines.Clear();
        Width = 0;
        Height = 0;
        var markup = new TextMarkup(text, style);
        var start = 0;
        float x = 0;
        for (var code = markup.Next(); code >= 0; code = markup.Next())
        {
            if (code == '\n')
            {
                EndLine(start, Letters.Count, markup.Style, shrink, lineHeight);
                start = Letters.Count;
                x = 0;
                continue;
            }
            var letter = Measure(code, markup.Style, shrink, x);
            if (Letters.Count > start && Letters is [.., var before] && before.Font == letter.Font && before.Size == letter.Size)
                letter.X += atlas.Face(letter.Font)!.Kerning(before.Code, letter.Code) * letter.Size;
            // A smaller letter after a larger one gets a gap, 4 pixels at size 20, so that it
            // doesn't stick to it.
            if (Letters.Count > start && Letters[^1].Size > letter.Size)
                letter.X += UnitGap * letter.Size;
            Letters.Add(letter);
            x = letter.X + letter.Advance;
            // A space may pass the edge without a wrap, since EndLine leaves spaces at the end out
            // of the width.
            if (x > wrapAt && code != ' ')
                x = Wrap(ref start, markup.Style, shrink, lineHeight, x);
        }
        EndLine(start, Letters.Count, markup.Style, shrink, lineHeight);
    }

    Letter Measure(int code, in TextStyle style, float shrink, float x)
    {
        var isSprite = code >= TextMarkup.FirstSprite;
        var font = isSprite ? UiFont.Icons : style.IsBold ? UiFont.Bold : UiFont.Medium;
        // From here on the code is the icon's code point, no longer the number from the tag, so
        // isSprite must be determined first.
        if (isSprite)
            code = atlas.TextSprites.GetValueOrDefault(code - TextMarkup.FirstSprite);
        var size = Math.Max(1, (int)MathF.Round(style.Size * shrink * atlas.Scale));
        if (isSprite && x > 0)
            x += size * SpriteGap;
        // A tab reaches to the next multiple of 1.4 sizes. At size 20 the stops are 28 apart, so
        // from x = 30 it advances 26, to 56.
        var advance = code == '\t' ? size * TabStop - x % (size * TabStop) : (atlas.Face(font)?.Advance(code) ?? 0) * size;
        return new Letter
        {
            Code = code,
            Size = size,
            Font = font,
            X = x,
            Advance = advance,
            Color = style.Color,
            IsUnderlined = style.IsUnderlined
        };
    }

    /// <summary>Moves the last word to a new line. A word that is longer than a line isn't broken.</summary>
    float Wrap(ref int start, in TextStyle style, float shrink, float lineHeight, float x)
    {
        var word = Letters.Count;
        while (word > start && Letters[word - 1].Code != ' ')
            word--;
        // The word began the line, so a new line wouldn't help. It grows past the edge until a
        // space allows a break.
        if (word == start)
            return x;
        EndLine(start, word, style, shrink, lineHeight);
        start = word;
        if (word == Letters.Count)
            return 0;
        // The word moves left to 0 and the pen with it: if it began at 90 and ended at 105, the
        // next letter starts at 15.
        var shift = Letters[word].X;
        for (var i = word; i < Letters.Count; i++)
            Letters[i] = Letters[i] with { X = Letters[i].X - shift };
        return x - shift;
    }

    void EndLine(int first, int end, in TextStyle style, float shrink, float lineHeight)
    {
        var last = end - 1;
        while (last >= first && Letters[last].Code == ' ')
            last--;
        var width = last >= first ? Letters[last].X + Letters[last].Advance : 0;
        // An empty line has no letters to measure, so the current style gives its height.
        // Otherwise the largest letter does, and icons don't count.
        var size = first == end ? MathF.Round(style.Size * shrink * atlas.Scale) : 0;
        for (var i = first; i < end; i++)
            if (Letters[i].Font != UiFont.Icons)
                size = MathF.Max(size, Letters[i].Size);
        var face = atlas.Face(UiFont.Medium);
        var ascent = face?.Ascent ?? 1;
        var descent = face?.Descent ?? 0.2f;
        var height = size * lineHeight;
        // Centres ascent and descent in the line: size 20, line height 1.5, ascent 1 and descent
        // 0.2 give (30 + 16) / 2 = 23.
        Lines.Add(new TextLine(first, end - first, width, height, (height + (ascent - descent) * size) / 2));
        Width = MathF.Max(Width, width);
        Height += height;
    }

    /// <summary>
    /// Removes the lines for which there is no room. The line before them, and all lines that are too wide, then end in "…".
    /// </summary>
    public void CutTo(float width, float height)
    {
        // One pixel too much is tolerated, and the first line stays however low the box is.
        // Removed lines leave their letters in the list, so only Lines tells what remains.
        while (Lines.Count > 1 && Height > height + 1)
        {
            Height -= Lines[^1].Height;
            Lines.RemoveAt(Lines.Count - 1);
            Shorten(Lines.Count - 1, width, isEnd: true);
        }
        for (var i = 0; i < Lines.Count; i++)
            if (Lines[i].Width > width)
                Shorten(i, width, isEnd: false);
    }

    void Shorten(int index, float width, bool isEnd)
    {
        var line = Lines[index];
        // Without a letter there is no style or place for the dots to take.
        if (line.Count == 0)
            return;
        var last = line.First + line.Count - 1;
        var dots = Letters[last] with { Code = Ellipsis, IsUnderlined = false };
        if (dots.Font == UiFont.Icons)
            dots.Font = UiFont.Medium;
        dots.Advance = (atlas.Face(dots.Font)?.Advance(Ellipsis) ?? 0) * dots.Size;
        // Goes back until the dots fit: with a width of 100 and dots of 12, the last kept letter
        // ends at 88 or before. Spaces and earlier dots are dropped too, but the first letter
        // always stays.
        while (last > line.First
            && (Letters[last].Code is ' ' or Ellipsis || Letters[last].X + Letters[last].Advance + dots.Advance > width))
            last--;
        if (last + 1 >= line.First + line.Count && !isEnd)
            return;
        dots.X = Letters[last].X + Letters[last].Advance;
        var at = Math.Min(last + 1, line.First + line.Count - 1);
        Letters[at] = dots;
        Lines[index] = line with { Count = at - line.First + 1, Width = dots.X + dots.Advance };
    }
}
