namespace Streethaul.Driving;

/// <summary>Draws streaks at the edge of the picture when the truck is fast.</summary>
public sealed class ScreenStreakController : PlayerBehavior
{
    static readonly PropertyId streakStrength = "_Streak_Strength";

    public Material? postProcessMaterial;

    /// <summary>Speeds in km/h at which the streak curve begins and ends.</summary>
    public float minStreakSpeed = 90, maxStreakSpeed = 150;
    public Curve streakStrengthCurve = Curve.Line(0, 0, 1, 1);

    public ScreenStreakController() => playerBehavior = ePlayerBehaviors.ScreenStreak;

    public override void Toggle(bool on) => Enabled = isOn = on;

    public void SetStreakStrength(float speed, float period)
    {
        if (isOn)
            postProcessMaterial?.SetFloat(streakStrength,
                streakStrengthCurve.Evaluate(Helpers.Remap(speed, minStreakSpeed, maxStreakSpeed, 0, 1)));
    }

    protected override void TurnedOff() => postProcessMaterial?.SetFloat(streakStrength, 0);
}
