using System.Numerics;
using System.Runtime.InteropServices;

namespace Streethaul.Util;

public static class TextureExtensions
{
    /// <summary>
    /// Draws into a texture with four bytes per pixel. The pen is a square that reaches <paramref name="width"/> pixels to each side.
    /// </summary>
    public static void DrawLine(this Texture texture, Vector2 p1, Vector2 p2, Color color, int width = 0)
    {
        var length = Vector2.Distance(p1, p2);
        var at = Vector2.Truncate(p1);
        var end = Vector2.Truncate(p2);
        for (var step = 0; at != end; step++)
        {
            at = step >= length ? end : Vector2.Truncate(Vector2.Lerp(p1, p2, step / length));
            Fill(texture, (int)at.X - width, (int)at.Y - width, Math.Max(1, 2 * width), color);
        }
        texture.Changed();
    }

    static void Fill(Texture texture, int left, int top, int size, Color color)
    {
        var texels = MemoryMarshal.Cast<byte, uint>(texture.Bytes.AsSpan());
        for (var y = Math.Max(top, 0); y < Math.Min(top + size, texture.Height); y++)
            for (var x = Math.Max(left, 0); x < Math.Min(left + size, texture.Width); x++)
                texels[y * texture.Width + x] = color.ToBytes();
    }
}
