using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Engine;

/// <summary>The renderer. It gets one call a frame, with a picture of the world as plain data.</summary>
public interface IRenderer
{
    void Draw(Picture picture);
}

/// <summary>One corner of a flat shape on the screen. Its position is in pixels from the lower left corner.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct UiVertex(Vector2 Position, Vector2 Uv, uint Color);

/// <summary>
/// Triangles with the same texture and the same clipping rectangle (pixels: left, bottom, right, top). The texture's first row
/// is at UV y = 0; null is plain white.
/// </summary>
public readonly record struct UiDraw(Texture? Texture, int FirstIndex, int IndexCount, Vector4 Clip);

/// <summary>All triangles of an interface. Whoever changes the lists raises the version, so that the renderer uploads them again.</summary>
public sealed class UiPicture
{
    public readonly List<UiVertex> Vertices = [];
    public readonly List<int> Indices = [];
    public readonly List<UiDraw> Draws = [];
    public int Version;
}
