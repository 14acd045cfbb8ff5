namespace Streethaul.Driving;

/// <summary>Tells a driver who has run into something to go back a little, and then to try again.</summary>
sealed class BackingOut
{
    const float Patience = 2, Longest = 6, ToLetPass = 5, Stands = 1;

    float halted, backs;

    /// <summary>Straight back, to let somebody pass.</summary>
    public bool LetsPass { get; private set; }

    public void LetPass() => Begin(ToLetPass, letsPass: true);

    void Begin(float seconds, bool letsPass)
    {
        backs = seconds;
        halted = 0;
        LetsPass = letsPass;
    }

    public bool Update(float seconds, bool wantsToGo, float speedKmh, bool isFreeBehind)
    {
        halted = wantsToGo && MathF.Abs(speedKmh) < Stands ? halted + seconds : 0;
        if (!isFreeBehind)
            backs = 0;
        else if (backs > 0)
        {
            backs = halted > Patience ? 0 : backs - seconds;
            if (backs <= 0)
                halted = 0;
        }
        else if (halted > Patience)
            Begin(Longest, letsPass: false);
        return backs > 0;
    }
}
