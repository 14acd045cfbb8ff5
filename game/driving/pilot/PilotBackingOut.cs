namespace Streethaul.Driving;

/// <summary>Decides when the truck backs out a little, because it is stuck or to let another car pass.</summary>
sealed class PilotBackingOut(Patience patience)
{
    const float SecondsWhenStuck = 6, SecondsToLetPass = 5;

    /// <summary>Speed in km/h below which the truck stands.</summary>
    const float StandingSpeed = 1;

    float backingSeconds;

    /// <summary>True if the truck backs in a straight line, to let another car pass.</summary>
    public bool IsLettingPass { get; private set; }

    /// <param name="seconds">How long the truck has to back up at least.</param>
    public void LetPass(float seconds) => Begin(MathF.Max(SecondsToLetPass, seconds), isLettingPass: true);

    void Begin(float seconds, bool isLettingPass)
    {
        backingSeconds = seconds;
        patience.Restart(WaitsFor.Nothing);
        IsLettingPass = isLettingPass;
    }

    public bool Update(float seconds, bool wantsToDrive, float speedKmh, bool isFreeBehind)
    {
        patience.Note(WaitsFor.Nothing, wantsToDrive && MathF.Abs(speedKmh) < StandingSpeed, seconds);
        if (!isFreeBehind)
            backingSeconds = 0;
        else if (backingSeconds > 0)
        {
            backingSeconds = patience.HasGivenUp(Wish.DrivesOn) ? 0 : backingSeconds - seconds;
            if (backingSeconds <= 0)
                patience.Restart(WaitsFor.Nothing);
        }
        else if (patience.HasGivenUp(Wish.DrivesOn))
            Begin(SecondsWhenStuck, isLettingPass: false);
        return backingSeconds > 0;
    }
}
