/*
 * Renders the current state of a host into a hidden window, reads the pixels back and stores them
 * as a JPEG. One window and one renderer serve every call of Take, so dispose of the writer only
 * after the last picture.
 */
using System.Numerics;
using StbImageWriteSharp;
using Streethaul.Desktop;
using Streethaul.Engine;

namespace Streethaul.ScreenTool;

/// <summary>Draws what the player sees into an invisible window, and writes it to a JPEG file.</summary>
sealed class PictureWriter : IDisposable
{
    const int JpegQuality = 80;

    readonly GameWindow window;
    readonly Renderer renderer;
    readonly PictureTaker taker = new();

    public PictureWriter(Vector2 largest)
    {
        window = new GameWindow("Streethaul", (int)largest.X, (int)largest.Y, isHidden: true);
        renderer = new Renderer(window.Gl, isSoftware: false);
    }

    public void Take(Host host, string file)
    {
        // The size comes from the host, not from the window, so it must fit within the size given
        // to the constructor.
        var size = VisibleWorld.Of(host).WindowSize;
        var width = (int)size.X;
        var height = (int)size.Y;
        renderer.Draw(taker.Take(host));
        using var stream = File.Create(file);
        new ImageWriter().WriteJpg(
            Screenshot.Take(window.Gl, width, height),
            width,
            height,
            ColorComponents.RedGreenBlue,
            stream,
            JpegQuality);
    }

    public void Dispose() => window.Dispose();
}
