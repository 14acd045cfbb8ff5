using System.Numerics;

namespace Streethaul.Engine;

/// <summary>An element that the interface draws. Its triangles are kept in pixels and built again only after a change.</summary>
public abstract class Graphic : UiComponent
{
    internal readonly UiMesh Mesh = new();
    internal Matrix3x2 Matrix;
    internal Vector2 Size;
    internal float Alpha;
    internal Vector4 Clip;
    internal bool BlocksPointer;
    bool isStale = true;
    int generation;
    Color color = Color.White;

    public Color Color { get => color; set => Change(ref color, value); }

    /// <summary>False lets the pointer through to the elements behind.</summary>
    public bool CatchesPointer { get; set; }

    /// <summary>The texture to draw with, or null for the shared <see cref="GlyphAtlas"/>.</summary>
    internal virtual Texture? OwnTexture => null;

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        isStale = true;
    }

    internal void MarkStale() => isStale = true;

    protected internal override void Attached()
    {
        base.Attached();
        Rect.Graphics.Add(this);
    }

    protected internal override void Detached() => Rect.Graphics.Remove(this);

    internal void Place(in Matrix3x2 matrix, Vector2 size, float alpha, in Vector4 clip, bool blocksPointer)
    {
        BlocksPointer = blocksPointer && CatchesPointer;
        if (Matrix == matrix && Size == size && Alpha == alpha && Clip == clip)
            return;
        Matrix = matrix;
        Size = size;
        Alpha = alpha;
        Clip = clip;
        isStale = true;
    }

    /// <summary>Whether the element was drawn over this pixel.</summary>
    internal bool Covers(Vector2 pixels)
    {
        if (pixels.X < Clip.X || pixels.Y < Clip.Y || pixels.X > Clip.Z || pixels.Y > Clip.W)
            return false;
        if (!Matrix3x2.Invert(Matrix, out var inverse))
            return false;
        var inside = Vector2.Transform(pixels, inverse) + Rect.Pivot * Size;
        return inside.X >= 0 && inside.Y >= 0 && inside.X <= Size.X && inside.Y <= Size.Y;
    }

    /// <summary>Builds the triangles again after a change, or if the atlas was filled anew, and returns whether it did.</summary>
    internal bool Refresh(GlyphAtlas atlas)
    {
        if (!isStale && generation == atlas.Generation)
            return false;
        isStale = false;
        // Drawing may itself fill the atlas anew. The letters up to then are then in wrong places, and the next call draws them again.
        generation = atlas.Generation;
        Mesh.Clear();
        if (Alpha <= 0 || Size.X <= 0 || Size.Y <= 0)
            return true;
        Draw(Mesh, atlas);
        Mesh.Cut(Clip);
        return true;
    }

    /// <summary>The colour as bytes, with its alpha multiplied by that of all groups above.</summary>
    protected uint Tint(Color own) => own.WithAlpha(own.A * Alpha).ToBytes();

    protected abstract void Draw(UiMesh mesh, GlyphAtlas atlas);
}
