namespace Streethaul.Driving;

/// <summary>Tells a driver who has run into something to go back a little, and then to try again.</summary>
sealed class BackingOut
{
    const float Patience = 2, Longest = 5, Stands = 1;

    float halted, backs;

    /// <summary>Goes back although nothing was run into.</summary>
    public void Begin()
    {
        backs = Longest;
        halted = 0;
    }

    public bool Update(float seconds, bool wantsToGo, float speedKmh, bool isFreeBehind)
    {
        halted = wantsToGo && MathF.Abs(speedKmh) < Stands ? halted + seconds : 0;
        if (!isFreeBehind) backs = 0;
        else if (backs > 0)
        {
            backs = halted > Patience ? 0 : backs - seconds;
            if (backs <= 0) halted = 0;
        }
        else if (halted > Patience) Begin();
        return backs > 0;
    }
}
