namespace Streethaul.Entities;

/// <summary>
/// Runs the loops of a world, and decides whether several threads share them. Whoever helps may lose his processor to another program
/// in the middle of a loop, and everybody then waits milliseconds for him. Where somebody looks at the frames, even ones matter more
/// than a short average: there a single thread runs the loops, unless they take so long that it would not keep up.
/// </summary>
public sealed class LoopLoad
{
    /// <summary>Milliseconds by which a frame moves what is taken for usual: single long frames count for little.</summary>
    const double Adjustment = 0.02;

    double frame, usual;

    /// <summary>
    /// Milliseconds that all loops of a usual frame must take on a single thread before others help: none where nobody looks at the frames.
    /// </summary>
    public double WorthSharing { get; set; }

    public void Run(IParallelWork work, int count) => frame += JobScheduler.Run(work, count, isShared: usual >= WorthSharing);

    internal void EndFrame()
    {
        usual = Math.Clamp(usual + (frame > usual ? Adjustment : -Adjustment), 0, 2 * WorthSharing);
        frame = 0;
    }
}
