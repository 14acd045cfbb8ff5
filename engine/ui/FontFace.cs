using StbTrueTypeSharp;

namespace Streethaul.Engine;

/// <summary>The fonts that labels and icons use.</summary>
public enum UiFont
{
    Medium, Bold, Icons,
}

/// <summary>One font file. All lengths are shares of the font size.</summary>
sealed unsafe class FontFace
{
    readonly StbTrueType.stbtt_fontinfo info;
    readonly Dictionary<int, (int Glyph, float Advance)> glyphs = [];
    readonly Dictionary<long, float> kerning = [];
    readonly float perEm;

    public FontFace(byte[] file)
    {
        info = StbTrueType.CreateFont(file, 0) ?? throw new InvalidDataException("This is no TrueType font.");
        perEm = StbTrueType.stbtt_ScaleForMappingEmToPixels(info, 1);
        int ascent, descent, gap;
        StbTrueType.stbtt_GetFontVMetrics(info, &ascent, &descent, &gap);
        Ascent = ascent * perEm;
        Descent = -descent * perEm;
    }

    /// <summary>How far letters reach above the baseline.</summary>
    public float Ascent { get; }

    /// <summary>How far letters reach below the baseline. It is positive.</summary>
    public float Descent { get; }

    public float Advance(int codePoint) => Find(codePoint).Advance;

    /// <summary>A correction of the distance between two letters, usually negative, which moves them closer together.</summary>
    public float Kerning(int left, int right)
    {
        var pair = (long)left << 32 | (uint)right;
        if (!kerning.TryGetValue(pair, out var value))
            kerning[pair] = value = StbTrueType.stbtt_GetGlyphKernAdvance(info, Find(left).Glyph, Find(right).Glyph) * perEm;
        return value;
    }

    (int Glyph, float Advance) Find(int codePoint)
    {
        if (glyphs.TryGetValue(codePoint, out var found))
            return found;
        int advance, bearing;
        var glyph = StbTrueType.stbtt_FindGlyphIndex(info, codePoint);
        StbTrueType.stbtt_GetGlyphHMetrics(info, glyph, &advance, &bearing);
        return glyphs[codePoint] = (glyph, advance * perEm);
    }

    /// <summary>The rectangle of pixels that a glyph covers, relative to its origin; y points down.</summary>
    public (int Left, int Top, int Width, int Height) Box(int codePoint, int size, float shift)
    {
        int left, top, right, bottom;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(
            info,
            Find(codePoint).Glyph,
            size * perEm,
            size * perEm,
            shift,
            0,
            &left,
            &top,
            &right,
            &bottom);
        return (left, top, right - left, bottom - top);
    }

    public void Rasterise(int codePoint, int size, float shift, byte[] coverage, int width, int height)
    {
        fixed (byte* to = coverage)
            StbTrueType.stbtt_MakeGlyphBitmapSubpixel(
                info,
                to,
                width,
                height,
                width,
                size * perEm,
                size * perEm,
                shift,
                0,
                Find(codePoint).Glyph);
    }
}
