namespace Streethaul.Bench;

/// <summary>What became of the time on the wall while somebody had his part of a frame, in milliseconds.</summary>
/// <param name="Collecting">Here, or on another thread for which this one had to wait.</param>
/// <param name="Lost">Others had this thread's processor.</param>
/// <param name="Sleeping">The thread waited for others.</param>
readonly record struct Piece(object? By, double OnTheWall, double Collecting, double Compiling, double Sleeping, double Lost)
{
    /// <summary>All but what the machine is to blame for and the garbage collector's pause, which is a figure of its own.</summary>
    public double Work => OnTheWall - Lost - Pause;

    /// <summary>As far as the machine didn't draw it out: it can only where this very thread collected, since one that sleeps loses nothing.</summary>
    public double Pause => Collecting - Math.Min(Lost, Math.Max(0, Collecting - Sleeping));

    public string Causes => $"of {OnTheWall:F1} ms: {Collecting:F1} collecting, {Compiling:F1} compiling, {Sleeping:F1} waiting for threads, {Lost:F1} without a processor";
}

/// <summary>One frame of the main thread, in milliseconds without those in which it was ready and had no processor.</summary>
record struct FrameCost
{
    /// <summary>Everything but the drawing and the garbage collector's pause.</summary>
    public double Work;

    /// <summary>The one with the most work, but for the drawing.</summary>
    public Piece Largest;

    /// <summary>The whole of it.</summary>
    public Piece Drawing;

    public double Pause, OnTheWall;

    /// <summary>The part of the work in which the traffic's roads came and went.</summary>
    public double Roads;

    /// <summary>Roads are on their way into the city or out of it.</summary>
    public bool RoadsChange;

    /// <summary>Allocated by the main thread.</summary>
    public long Bytes;

    public readonly double Whole => Work + Drawing.Work + Pause;
}
