using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A glyph's rectangle in the atlas texture, and its offset and size in pixels relative to its origin (y up).</summary>
readonly record struct AtlasGlyph(Vector2 Offset, Vector2 Size, Vector2 UvMin, Vector2 UvMax);

/// <summary>
/// One texture with every glyph that is on the screen, drawn in exactly the size that is shown. It also has a white area for plain shapes,
/// so that everything except pictures needs only one draw call.
/// </summary>
public sealed class GlyphAtlas
{
    /// <summary>Each glyph is drawn for this many positions between two pixels, which keeps the distances between letters even.</summary>
    internal const int Shifts = 4;
    const int FirstSide = 1024, LargestSide = 4096, WhiteSide = 4;

    readonly FontFace?[] faces = new FontFace?[3];
    readonly bool hasMipmaps;
    readonly Dictionary<(UiFont, int Code, int Size, int Shift), AtlasGlyph> glyphs = [];
    readonly ShelfPacker packer;
    byte[] coverage = new byte[4096];
    (int First, int Last) changedRows = (int.MaxValue, -1);

    /// <summary>The texture, or null until a font is loaded or something is drawn.</summary>
    public Texture? Texture { get; private set; }

    /// <summary>Counts how often the atlas was filled anew. All texture coordinates from before are then invalid.</summary>
    internal int Generation { get; private set; }

    /// <summary>Pixels per canvas unit.</summary>
    internal float Scale { get; private set; } = 1;

    internal Vector2 White { get; private set; }
    internal TextLayout Text { get; }

    /// <summary>Code points in the icon font by the number in a label's "sprite" tag.</summary>
    public Dictionary<int, int> TextSprites { get; } = [];

    internal GlyphAtlas()
    {
        Text = new TextLayout(this);
        packer = new ShelfPacker(gap: 1);
    }

    /// <summary>
    /// An atlas with the same fonts for text in the 3D world. It has mipmaps, since that text is also seen from far away.
    /// </summary>
    internal GlyphAtlas(GlyphAtlas fonts, int gap)
    {
        Text = new TextLayout(this);
        packer = new ShelfPacker(gap);
        faces = fonts.faces;
        TextSprites = fonts.TextSprites;
        hasMipmaps = true;
    }

    public void Load(UiFont font, byte[] file)
    {
        faces[(int)font] = new FontFace(file);
        Restart(FirstSide);
    }

    internal FontFace? Face(UiFont font) => faces[(int)font];

    internal void SetScale(float scale)
    {
        if (Scale == scale)
            return;
        Scale = scale;
        Restart(Texture?.Width ?? FirstSide);
    }

    void Restart(int side)
    {
        if (Texture?.Width != side)
        {
            Texture?.Destroy();
            Texture = new Texture(side, side) { Name = "Letters", HasMipmaps = hasMipmaps, Bytes = new byte[side * side * 4] };
        }
        else
            Array.Clear(Texture.Bytes);
        glyphs.Clear();
        packer.Restart(side);
        Generation++;
        Array.Fill(coverage, (byte)255);
        var (x, y) = packer.Place(WhiteSide, WhiteSide)!.Value;
        Write(x, y, WhiteSide, WhiteSide);
        White = new Vector2(x + WhiteSide / 2, y + WhiteSide / 2) / side;
        changedRows = (0, side - 1);
    }

    internal AtlasGlyph Get(UiFont font, int code, int size, int shift)
    {
        if (Texture is null)
            Restart(FirstSide);
        if (glyphs.TryGetValue((font, code, size, shift), out var glyph))
            return glyph;
        return glyphs[(font, code, size, shift)] = Face(font) is { } face ? Make(face, code, size, shift / (float)Shifts) : default;
    }

    AtlasGlyph Make(FontFace face, int code, int size, float shift)
    {
        var (left, top, width, height) = face.Box(code, size, shift);
        if (width <= 0 || height <= 0)
            return default;
        if (packer.Place(width, height) is not { } place)
        {
            Restart(Math.Min(Texture!.Width * 2, LargestSide));
            if (packer.Place(width, height) is not { } second)
                return default;
            place = second;
        }
        if (coverage.Length < width * height)
            coverage = new byte[width * height];
        Array.Clear(coverage);
        face.Rasterise(code, size, shift, coverage, width, height);
        Write(place.X, place.Y, width, height);
        var side = (float)Texture!.Width;
        return new AtlasGlyph(new(left, -top - height), new(width, height),
            new(place.X / side, (place.Y + height) / side), new((place.X + width) / side, place.Y / side));
    }

    void Write(int x, int y, int width, int height)
    {
        var bytes = Texture!.Bytes;
        for (var row = 0; row < height; row++)
        {
            var at = ((y + row) * Texture.Width + x) * 4;
            for (var column = 0; column < width; column++, at += 4)
            {
                bytes[at] = bytes[at + 1] = bytes[at + 2] = 255;
                bytes[at + 3] = coverage[row * width + column];
            }
        }
        changedRows = (Math.Min(changedRows.First, y), Math.Max(changedRows.Last, y + height - 1));
    }

    /// <summary>Tells the renderer which rows of the texture have changed. Called once a frame.</summary>
    internal void ReportChanges()
    {
        if (changedRows.First > changedRows.Last)
            return;
        Texture!.Changed(changedRows.First, changedRows.Last);
        changedRows = (int.MaxValue, -1);
    }
}
