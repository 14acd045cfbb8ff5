using System.Diagnostics;

namespace Streethaul.Desktop;

/// <summary>
/// Chooses the size of the 3D picture and whether its edges are smooth, for a machine without a graphics card. It is the best quality that
/// the machine can draw fluently, and at least 640 by 360 pixels.
/// </summary>
sealed class PictureScale
{
    const int FramesBetween = 40;
    const double TooSlow = 0.030, HasRoom = 0.016; // seconds a frame

    static readonly (int Height, int Samples)[] steps = [(360, 1), (360, 4), (450, 4), (540, 4), (720, 4), (1080, 4)];

    long began;
    double seconds;
    int step, highest = steps.Length - 1, frames;

    /// <summary>Samples per pixel.</summary>
    public int Samples => steps[step].Samples;

    public (int Width, int Height) Of(int width, int height)
    {
        var scale = Math.Min(1, steps[step].Height / (double)height);
        return (Math.Max(1, (int)Math.Round(width * scale)), Math.Max(1, (int)Math.Round(height * scale)));
    }

    public void Begin() => began = Stopwatch.GetTimestamp();

    /// <summary>
    /// Ends the measured time. Call it when the picture is on the screen, so that waiting for the next frame doesn't count.
    /// </summary>
    public void End()
    {
        seconds += Stopwatch.GetElapsedTime(began).TotalSeconds;
        if (++frames < FramesBetween)
            return;
        Adjust(seconds / frames);
        seconds = 0;
        frames = 0;
    }

    /// <summary>
    /// Changes the quality by one step. A step that was too slow isn't tried again, since the picture would change all the time.
    /// </summary>
    void Adjust(double secondsAFrame)
    {
        if (secondsAFrame > TooSlow && step > 0)
            highest = --step;
        else if (secondsAFrame < HasRoom && step < highest)
            step++;
    }
}
