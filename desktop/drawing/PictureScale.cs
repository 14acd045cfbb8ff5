using System.Diagnostics;

namespace Streethaul.Desktop;

/// <summary>
/// How large the 3D picture is when the processor draws it: as large as the machine can draw fluently, and at least 640 by
/// 360 pixels.
/// </summary>
sealed class PictureScale
{
    const int FramesBetween = 40;
    const double TooSlow = 1 / 32.0, HasRoom = 1 / 55.0;

    static readonly int[] heights = [360, 450, 540, 720, 1080];

    readonly Stopwatch sinceChange = Stopwatch.StartNew();
    int step, highest = heights.Length - 1, frames;

    public (int Width, int Height) Of(int width, int height)
    {
        if (++frames == FramesBetween) Adjust(sinceChange.Elapsed.TotalSeconds / FramesBetween);
        var scale = Math.Min(1, heights[step] / (double)height);
        return (Math.Max(1, (int)Math.Round(width * scale)), Math.Max(1, (int)Math.Round(height * scale)));
    }

    /// <summary>A size that was too slow is not tried again, so that the picture doesn't swing.</summary>
    void Adjust(double secondsAFrame)
    {
        if (secondsAFrame > TooSlow && step > 0) highest = --step;
        else if (secondsAFrame < HasRoom && step < highest) step++;
        frames = 0;
        sinceChange.Restart();
    }
}
