namespace Streethaul.Driving;

/// <summary>Decides when a truck that is stuck backs out a little, before it tries again.</summary>
sealed class PilotBackingOut
{
    /// <summary>
    /// Seconds without movement after which the truck is stuck, seconds that it then backs at most, seconds that it backs to let another
    /// car pass, and speed in km/h below which it stands.
    /// </summary>
    const float SecondsUntilStuck = 2, MaxSeconds = 6, SecondsToLetPass = 5, StandingSpeed = 1;

    float stuckSeconds, backingSeconds;

    /// <summary>True if the truck backs in a straight line, to let another car pass.</summary>
    public bool IsLettingPass { get; private set; }

    public void LetPass() => Begin(SecondsToLetPass, isLettingPass: true);

    void Begin(float seconds, bool isLettingPass)
    {
        backingSeconds = seconds;
        stuckSeconds = 0;
        IsLettingPass = isLettingPass;
    }

    public bool Update(float seconds, bool wantsToDrive, float speedKmh, bool isFreeBehind)
    {
        stuckSeconds = wantsToDrive && MathF.Abs(speedKmh) < StandingSpeed ? stuckSeconds + seconds : 0;
        if (!isFreeBehind)
            backingSeconds = 0;
        else if (backingSeconds > 0)
        {
            backingSeconds = stuckSeconds > SecondsUntilStuck ? 0 : backingSeconds - seconds;
            if (backingSeconds <= 0)
                stuckSeconds = 0;
        }
        else if (stuckSeconds > SecondsUntilStuck)
            Begin(MaxSeconds, isLettingPass: false);
        return backingSeconds > 0;
    }
}
