using System.Diagnostics;

namespace Streethaul.Desktop;

/// <summary>
/// How large the 3D picture is when the processor draws it, and whether its edges are smooth: as good as the machine can draw
/// fluently, and at least 640 by 360 pixels.
/// </summary>
sealed class PictureScale
{
    const int FramesBetween = 40;
    const double TooSlow = 0.030, HasRoom = 0.016;

    static readonly (int Height, int Samples)[] steps = [(360, 1), (360, 4), (450, 4), (540, 4), (720, 4), (1080, 4)];

    long began;
    double seconds;
    int step, highest = steps.Length - 1, frames;

    /// <summary>For each pixel.</summary>
    public int Samples => steps[step].Samples;

    public (int Width, int Height) Of(int width, int height)
    {
        var scale = Math.Min(1, steps[step].Height / (double)height);
        return (Math.Max(1, (int)Math.Round(width * scale)), Math.Max(1, (int)Math.Round(height * scale)));
    }

    public void Begin() => began = Stopwatch.GetTimestamp();

    /// <summary>Call when the picture is on the screen: only drawing counts, not the wait for the next frame.</summary>
    public void End()
    {
        seconds += Stopwatch.GetElapsedTime(began).TotalSeconds;
        if (++frames < FramesBetween)
            return;
        Adjust(seconds / frames);
        seconds = 0;
        frames = 0;
    }

    /// <summary>A step that was too slow is not tried again, so that the picture doesn't swing.</summary>
    void Adjust(double secondsAFrame)
    {
        if (secondsAFrame > TooSlow && step > 0)
            highest = --step;
        else if (secondsAFrame < HasRoom && step < highest)
            step++;
    }
}
