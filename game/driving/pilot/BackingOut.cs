namespace Streethaul.Driving;

/// <summary>Tells a driver who has run into something to go back a little, and then to try again.</summary>
sealed class BackingOut
{
    const float Patience = 2, Longest = 5, Stands = 1;

    float halted, backs;

    public bool Update(float seconds, bool wantsToGo, float speedKmh)
    {
        halted = wantsToGo && MathF.Abs(speedKmh) < Stands ? halted + seconds : 0;
        if (backs > 0)
        {
            backs = halted > Patience ? 0 : backs - seconds;
            if (backs <= 0) halted = 0;
        }
        else if (halted > Patience) (backs, halted) = (Longest, 0);
        return backs > 0;
    }
}
