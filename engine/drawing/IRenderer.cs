using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>The whole border to drawing: one call a frame with a picture of the world as plain data.</summary>
public interface IRenderer
{
    void Draw(Picture picture);
}

/// <summary>One corner of a flat screen shape. Position in pixels from the lower left.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct UiVertex(Vector2 Position, Vector2 Uv, uint Color);

/// <summary>
/// A run of triangles with one texture and one clipping rectangle (pixels: left, bottom, right, top). The texture's first
/// row is at UV y = 0; null is plain white.
/// </summary>
public readonly record struct UiDraw(Texture? Texture, int FirstIndex, int IndexCount, Vector4 Clip);

/// <summary>What the interface looks like this frame; the lists are reused. The interface sets it as a service of its host.</summary>
public sealed class UiPicture
{
    public readonly List<UiVertex> Vertices = [];
    public readonly List<int> Indices = [];
    public readonly List<UiDraw> Draws = [];
    public int Version;
}
