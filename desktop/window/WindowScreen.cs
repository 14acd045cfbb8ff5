/*
 * Copies the picture last presented in the window into an opaque texture with four bytes per
 * pixel.
 */
using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

public sealed class WindowScreen(GameWindow window) : IScreen
{
    public Texture Read()
    {
        var width = (int)window.Size.X;
        var height = (int)window.Size.Y;
        window.Gl.ReadBuffer(ReadBufferMode.Front);
        var pixels = Screenshot.Take(window.Gl, width, height);
        // Screenshot.Take doesn't choose a buffer itself, so later calls would otherwise keep
        // reading the front one.
        window.Gl.ReadBuffer(ReadBufferMode.Back);
        var opaque = new byte[width * height * 4];
        for (var i = 0; i < width * height; i++)
        {
            // Pixel 2 moves from bytes 6 to 8 into bytes 8 to 10, and its alpha is byte 11.
            pixels.AsSpan(3 * i, 3).CopyTo(opaque.AsSpan(4 * i));
            opaque[4 * i + 3] = byte.MaxValue;
        }
        return new Texture(width, height) { Bytes = opaque };
    }
}
