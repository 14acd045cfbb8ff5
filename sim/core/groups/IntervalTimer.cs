namespace Streethaul.Sim;

/// <summary>A timer for work that a system needn't do in every frame.</summary>
/// <param name="seconds">The interval, in world time.</param>
struct IntervalTimer(double seconds)
{
    double next;

    /// <summary>Starts the next interval, and returns true, if the last one is over.</summary>
    public bool TryRestart(double now)
    {
        if (now < next)
            return false;
        next = now + seconds;
        return true;
    }
}
