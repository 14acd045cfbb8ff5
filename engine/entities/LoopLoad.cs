namespace Streethaul.Entities;

/// <summary>
/// Runs the loops of a world, and decides whether several threads share them. A thread can lose its processor to another program in the
/// middle of a loop, and all others then wait for milliseconds. For a player, it matters more that all frames take about the same time than
/// that their average is short. So a single thread runs the loops as long as it is fast enough.
/// </summary>
public sealed class LoopLoad
{
    /// <summary>
    /// How much one frame changes the estimate of the usual load, in milliseconds. It is small, so that single long frames don't count.
    /// </summary>
    const double Adjustment = 0.02;

    double frame, usual;

    /// <summary>
    /// Loops are shared by several threads if those of a usual frame take at least this long on one thread, in milliseconds. At 0, as in a
    /// world without a host, they are always shared.
    /// </summary>
    public double WorthSharing { get; set; }

    internal bool IsShared => usual >= WorthSharing;

    public void Run(IParallelWork work, int count) => frame += JobScheduler.Run(work, count, IsShared);

    internal void EndFrame()
    {
        usual = Math.Clamp(usual + (frame > usual ? Adjustment : -Adjustment), 0, 2 * WorthSharing);
        frame = 0;
    }
}
