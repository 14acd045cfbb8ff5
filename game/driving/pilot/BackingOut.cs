namespace Streethaul.Driving;

/// <summary>Decides when a truck that is stuck backs out a little, before it tries again.</summary>
sealed class BackingOut
{
    /// <summary>
    /// Seconds without movement after which the truck is stuck, seconds that it then backs at most, seconds that it backs to let another
    /// car pass, and speed in km/h below which it stands.
    /// </summary>
    const float Patience = 2, Longest = 6, ToLetPass = 5, Stands = 1;

    float halted, backs;

    /// <summary>True if the truck backs in a straight line, to let another car pass.</summary>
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
