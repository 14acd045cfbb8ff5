using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Adds single glyphs to a mesh. They lie on whole pixels unless the element is rotated or scaled.</summary>
readonly ref struct GlyphPen(UiMesh mesh, GlyphAtlas atlas, Matrix3x2 matrix)
{
    readonly bool isUpright = matrix.M12 == 0 && MathF.Abs(matrix.M11 - atlas.Scale) < 1e-4f && MathF.Abs(matrix.M22 - atlas.Scale) < 1e-4f;

    /// <param name="size">Font size in pixels.</param>
    /// <param name="origin">The glyph's start on the baseline, in canvas units from the element's pivot.</param>
    public void Draw(UiFont font, int code, int size, Vector2 origin, uint color)
    {
        if (isUpright)
            DrawUpright(font, code, size, Vector2.Transform(origin, matrix), color);
        else
            DrawTurned(atlas.Get(font, code, size, 0), origin, color);
    }

    void DrawUpright(UiFont font, int code, int size, Vector2 pixels, uint color)
    {
        var steps = (int)MathF.Round(pixels.X * GlyphAtlas.Shifts);
        var whole = (int)MathF.Floor(steps / (float)GlyphAtlas.Shifts);
        var glyph = atlas.Get(font, code, size, steps - whole * GlyphAtlas.Shifts);
        if (glyph.Size.X == 0)
            return;
        var min = new Vector2(whole, MathF.Round(pixels.Y)) + glyph.Offset;
        mesh.Rectangle(min, min + glyph.Size, glyph.UvMin, glyph.UvMax, color);
    }

    void DrawTurned(in AtlasGlyph glyph, Vector2 origin, uint color)
    {
        if (glyph.Size.X == 0)
            return;
        var min = origin + glyph.Offset / atlas.Scale;
        var max = min + glyph.Size / atlas.Scale;
        mesh.Quad(Corner(min.X, min.Y, glyph.UvMin.X, glyph.UvMin.Y, color), Corner(min.X, max.Y, glyph.UvMin.X, glyph.UvMax.Y, color),
            Corner(max.X, max.Y, glyph.UvMax.X, glyph.UvMax.Y, color), Corner(max.X, min.Y, glyph.UvMax.X, glyph.UvMin.Y, color));
    }

    int Corner(float x, float y, float u, float v, uint color) => mesh.Add(Vector2.Transform(new(x, y), matrix), new(u, v), color);

    /// <summary>Draws an icon with its middle at <paramref name="middle"/>. Icons fill the square of their font size.</summary>
    public void DrawIcon(int code, float units, Vector2 middle, uint color)
    {
        if (atlas.Face(UiFont.Icons) is not { } face)
            return;
        var size = Math.Max(1, (int)MathF.Round(units * atlas.Scale));
        var drawn = size / atlas.Scale;
        var origin = middle - new Vector2(face.Advance(code) / 2, (face.Ascent - face.Descent) / 2) * drawn;
        Draw(UiFont.Icons, code, size, origin, color);
    }
}
