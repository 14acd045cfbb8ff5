using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Builds the meshes of all texts in the 3D world. They share one texture of letters, with the fonts of the interface.</summary>
sealed class WorldLetters
{
    /// <summary>The height of a line in the texture, in pixels. It is sharp enough for a text that is read close by.</summary>
    const float LineHeight = 96;
    const int Gap = 8, LayerAboveRoads = 7;
    static readonly PropertyId picture = "_MainTex";

    readonly HashSet<WorldText> texts = [];
    readonly List<WorldText> stale = [];
    readonly Material material = new(Shaders.Text) { Name = "Letters", IsTransparent = true, DepthBias = LayerAboveRoads };
    GlyphAtlas? atlas;
    int generation;

    public void Add(WorldText text)
    {
        texts.Add(text);
        if (text.IsStale)
            return;
        text.IsStale = true;
        stale.Add(text);
    }

    public void Remove(WorldText text) => texts.Remove(text);

    /// <summary>Builds the texts that have changed. Call it before the picture of a frame is taken.</summary>
    public void Refresh(GlyphAtlas fonts)
    {
        if (stale.Count == 0)
            return;
        atlas ??= new GlyphAtlas(fonts, Gap);
        Rebuild();
        // When the atlas is full, it is filled anew, and all texts have to be built again.
        for (var tries = 0; generation != atlas.Generation && tries < 3; tries++)
        {
            generation = atlas.Generation;
            foreach (var text in texts)
                Add(text);
            Rebuild();
        }
        atlas.ReportChanges();
    }

    void Rebuild()
    {
        foreach (var text in stale)
        {
            text.IsStale = false;
            if (text.IsDestroyed)
                continue;
            text.Material ??= material;
            Fill(text, atlas!);
            if (text.Material.GetTexture(picture) != atlas!.Texture)
                text.Material.SetTexture(picture, atlas.Texture);
        }
        stale.Clear();
    }

    static void Fill(WorldText text, GlyphAtlas atlas)
    {
        var layout = atlas.Text;
        if (atlas.Face(UiFont.Bold) is null)
            return;
        layout.Arrange(text.Text, new TextStyle { IsBold = true, Size = LineHeight }, 1, float.PositiveInfinity, 1.2f);
        var mesh = text.Mesh ??= new Mesh { Name = "Text" };
        new LetterMesh(atlas, layout, ScaleOf(text, layout), text.Shift).Fill(mesh);
    }

    /// <summary>The size of a texture pixel in metres.</summary>
    static float ScaleOf(WorldText text, TextLayout layout)
    {
        var scale = text.Size / LineHeight;
        if (text.Box.X > 0 && layout.Width > 0)
            scale = MathF.Min(scale, text.Box.X / layout.Width);
        if (text.Box.Y > 0 && layout.Height > 0)
            scale = MathF.Min(scale, text.Box.Y / layout.Height);
        return scale;
    }
}

/// <summary>Builds the mesh of a text, with one square for each letter.</summary>
readonly struct LetterMesh(GlyphAtlas atlas, TextLayout layout, float scale, Vector2 shift)
{
    public void Fill(Mesh mesh)
    {
        var count = layout.Letters.Count;
        if (mesh.Positions.Length != count * 4)
        {
            mesh.Positions = new Vector3[count * 4];
            mesh.Colors = new Color[count * 4];
            mesh.Uv = new Vector2[count * 4];
            mesh.Triangles = new int[count * 6];
        }
        var top = layout.Height / 2;
        foreach (var line in layout.Lines)
        {
            for (var i = line.First; i < line.First + line.Count; i++)
                Put(mesh, i, layout.Letters[i], new Vector2(layout.Letters[i].X - line.Width / 2, top - line.Baseline));
            top -= line.Height;
        }
        mesh.RecalculateBounds();
        mesh.Changed();
    }

    void Put(Mesh mesh, int number, in Letter letter, Vector2 origin)
    {
        var glyph = atlas.Get(letter.Font, letter.Code, letter.Size, 0);
        var (low, high) = ((origin + glyph.Offset) * scale + shift, (origin + glyph.Offset + glyph.Size) * scale + shift);
        var first = number * 4;
        Corner(0, low.X, low.Y, glyph.UvMin.X, glyph.UvMin.Y, letter);
        Corner(1, low.X, high.Y, glyph.UvMin.X, glyph.UvMax.Y, letter);
        Corner(2, high.X, high.Y, glyph.UvMax.X, glyph.UvMax.Y, letter);
        Corner(3, high.X, low.Y, glyph.UvMax.X, glyph.UvMin.Y, letter);
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (var i = 0; i < 6; i++)
            mesh.Triangles[number * 6 + i] = first + corners[i];

        void Corner(int corner, float x, float y, float u, float v, in Letter l)
        {
            mesh.Positions[first + corner] = new Vector3(x, y, 0);
            mesh.Uv[first + corner] = new Vector2(u, v);
            mesh.Colors[first + corner] = l.Color ?? Color.White;
        }
    }
}
