/*
 * Keeps a picture in memory as rows of red, green and blue bytes, blends shapes into it by how far
 * they cover each pixel, and writes it as a PNG.
 */
using StbImageWriteSharp;

namespace Streethaul.Tools;

/// <summary>A picture on which shapes are drawn with smooth edges.</summary>
sealed class DrawingCanvas(int width, int height)
{
    readonly byte[] pixels = new byte[width * height * 3];

    public int Width => width;
    public int Height => height;

    public void Clear(Paint paint)
    {
        for (var i = 0; i < pixels.Length; i += 3)
            Blend(i, paint, 1);
    }

    public void Fill(Shape shape, Paint paint)
    {
        // Shapes may reach beyond the picture. Without this test, an x past the right edge would
        // paint into the next row.
        foreach (var (x, y, coverage) in shape.Pixels())
            if (x >= 0 && y >= 0 && x < width && y < height)
                Blend((y * width + x) * 3, paint, coverage);
    }

    void Blend(int i, Paint paint, float share)
    {
        pixels[i] = Mix(pixels[i], paint.Red, share);
        pixels[i + 1] = Mix(pixels[i + 1], paint.Green, share);
        pixels[i + 2] = Mix(pixels[i + 2], paint.Blue, share);
    }

    /// <summary>
    /// Adding 0.5 makes the cast round to the nearest value: from 10 to 20 with a share of 0.58
    /// gives 16.3, so 16.
    /// </summary>
    static byte Mix(byte under, byte over, float share) => (byte)(under + (over - under) * share + 0.5f);

    public void Save(string file)
    {
        using var stream = File.Create(file);
        new ImageWriter().WritePng(pixels, width, height, ColorComponents.RedGreenBlue, stream);
    }
}

readonly record struct Paint(byte Red, byte Green, byte Blue)
{
    /// <summary>
    /// Takes the colour as 0xRRGGBB: 0x9CC4DC gives red 0x9C, green 0xC4 and blue 0xDC.
    /// </summary>
    public static implicit operator Paint(int rgb) => new((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);
}
