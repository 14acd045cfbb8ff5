namespace Streethaul.Sim;

/// <summary>For what a system needn't do in every frame.</summary>
/// <param name="seconds">World time between two turns.</param>
struct NowAndThen(double seconds)
{
    double next;

    public bool IsDue(double now)
    {
        if (now < next)
            return false;
        next = now + seconds;
        return true;
    }
}
