using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>
/// Visits all active elements once a frame, sets the position of each graphic, and joins their triangles to one picture. If nothing
/// has changed, only the visit costs time.
/// </summary>
sealed class UiPainter(GlyphAtlas atlas)
{
    /// <summary>The values that an element inherits from its parents.</summary>
    readonly record struct Inherited(Vector4 Clip, float Alpha, bool BlocksPointer);

    readonly List<Graphic> shown = [], shownBefore = [];
    Vector4 window;

    public UiPicture Picture { get; } = new();

    /// <summary>All graphics of the last frame, from back to front.</summary>
    public IReadOnlyList<Graphic> Shown => shown;

    /// <summary>Whether the graphic was drawn before the element and everything in it.</summary>
    public bool IsBehind(Graphic graphic, RectTransform element) => shown.IndexOf(graphic) < element.GraphicsBehind;

    public void Begin(Vector2 windowSize)
    {
        shownBefore.Clear();
        shownBefore.AddRange(shown);
        shown.Clear();
        window = new Vector4(0, 0, windowSize.X, windowSize.Y);
    }

    public void AddRoot(RectTransform root, Vector2 canvas) =>
        Visit(root, root.SizeIn(canvas), root.RootMatrix(), new Inherited(window, 1, true));

    void Visit(RectTransform rect, Vector2 size, in Matrix3x2 matrix, Inherited above)
    {
        if (rect.Group is { } group)
            above = above with { Alpha = above.Alpha * group.Alpha, BlocksPointer = above.BlocksPointer && group.BlocksPointer };
        if (rect.Widget is { } widget)
        {
            widget.ShowState();
            above = above with { Alpha = above.Alpha * widget.OwnAlpha };
        }
        rect.GraphicsBehind = shown.Count;
        foreach (var graphic in rect.Graphics)
        {
            graphic.Place(matrix, size, above.Alpha, above.Clip, above.BlocksPointer);
            shown.Add(graphic);
        }
        if (rect.Mask is { } mask)
            above = above with { Clip = Narrow(above.Clip, mask, size, matrix) };
        rect.Layout?.Arrange(size);
        var children = rect.Transform.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Object is { IsActive: true, Rect: { } child })
                Visit(child, child.SizeIn(size), child.LocalMatrix(size, rect.Pivot) * matrix, above);
    }

    static Vector4 Narrow(in Vector4 clip, RectMask mask, Vector2 size, in Matrix3x2 matrix)
    {
        var corner = -mask.Rect.Pivot * size;
        var min = Vector2.Transform(corner + new Vector2(mask.Padding.X, mask.Padding.Y), matrix);
        var max = Vector2.Transform(corner + size - new Vector2(mask.Padding.Z, mask.Padding.W), matrix);
        return new Vector4(MathF.Max(clip.X, min.X), MathF.Max(clip.Y, min.Y), MathF.Min(clip.Z, max.X), MathF.Min(clip.W, max.Y));
    }

    public void End()
    {
        var changed = !CollectionsMarshal.AsSpan(shown).SequenceEqual(CollectionsMarshal.AsSpan(shownBefore));
        // A letter that no longer fits makes the atlas be filled anew, and the elements before it then draw again. The atlas grows each
        // time, but not for ever.
        for (var tries = 0; tries < 4 && RefreshMeshes(); tries++)
            changed = true;
        atlas.ReportChanges();
        if (changed)
            Join();
    }

    bool RefreshMeshes()
    {
        var changed = false;
        foreach (var graphic in shown)
            changed |= graphic.Refresh(atlas);
        return changed;
    }

    void Join()
    {
        Picture.Vertices.Clear();
        Picture.Indices.Clear();
        Picture.Draws.Clear();
        foreach (var graphic in shown)
            Append(graphic.Mesh, graphic.OwnTexture ?? atlas.Texture);
        Picture.Version++;
    }

    void Append(UiMesh mesh, Texture? texture)
    {
        var indices = Picture.Indices;
        var count = mesh.Indices.Length;
        if (count == 0)
            return;
        var firstIndex = indices.Count;
        var firstVertex = Picture.Vertices.Count;
        Picture.Vertices.AddRange(mesh.Vertices);
        CollectionsMarshal.SetCount(indices, firstIndex + count);
        var added = CollectionsMarshal.AsSpan(indices)[firstIndex..];
        for (var i = 0; i < count; i++)
            added[i] = mesh.Indices[i] + firstVertex;
        if (Picture.Draws is [.., var last] && last.Texture == texture)
            Picture.Draws[^1] = last with { IndexCount = last.IndexCount + count };
        else
            Picture.Draws.Add(new UiDraw(texture, firstIndex, count, window));
    }
}
