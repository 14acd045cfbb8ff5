using Silk.NET.OpenGL;

namespace Streethaul.Desktop;

/// <summary>Reads the window's picture, as bytes or into a PNG file.</summary>
public static unsafe class Screenshot
{
    /// <summary>
    /// Returns three bytes per pixel, with the top row first. Call it after drawing and before <see cref="GameWindow.Present"/>.
    /// </summary>
    public static byte[] Take(GL gl, int width, int height)
    {
        var pixels = new byte[width * height * 3];
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        fixed (byte* p = pixels)
            gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgb, PixelType.UnsignedByte, p);
        return TopDown(pixels, width * 3);
    }

    public static void Save(GL gl, int width, int height, string file)
    {
        new PictureFiles().SavePng(file, Take(gl, width, height), width, height);
    }

    static byte[] TopDown(byte[] pixels, int rowLength)
    {
        var turned = new byte[pixels.Length];
        for (var from = 0; from < pixels.Length; from += rowLength)
            System.Buffer.BlockCopy(pixels, from, turned, pixels.Length - from - rowLength, rowLength);
        return turned;
    }
}
