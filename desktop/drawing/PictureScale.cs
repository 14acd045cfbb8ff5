namespace Streethaul.Desktop;

/// <summary>How large the 3D picture is when the processor draws it.</summary>
static class PictureScale
{
    const int MostPixels = 640 * 360;

    public static (int Width, int Height) ForSoftware(int width, int height)
    {
        var scale = Math.Min(1, Math.Sqrt(MostPixels / (double)((long)width * height)));
        return (Math.Max(1, (int)Math.Round(width * scale)), Math.Max(1, (int)Math.Round(height * scale)));
    }
}
