namespace Streethaul.Driving;

/// <summary>Draws streaks at the edge of the picture when the truck is fast.</summary>
public sealed class ScreenStreakController : PlayerBehavior
{
    public Material? postProcessMaterial;

    /// <summary>The material's property for the strength.</summary>
    public string streakStrenthProperty = "_Streak_Strength";

    public float minStreakSpeed = 90; // km/h at which the curve begins
    public float maxStreakSpeed = 150; // km/h at which it ends
    public Curve streakStrengthCurve = Curve.Line(0, 0, 1, 1);

    public ScreenStreakController() => playerBehavior = ePlayerBehaviors.ScreenStreak;

    public override void Toggle(bool on) => Enabled = isOn = on;

    public void SetStreakStrength(float speed, float period)
    {
        if (isOn)
            postProcessMaterial?.SetFloat(streakStrenthProperty,
                streakStrengthCurve.Evaluate(Helpers.Remap(speed, minStreakSpeed, maxStreakSpeed, 0, 1)));
    }

    protected override void TurnedOff() => postProcessMaterial?.SetFloat(streakStrenthProperty, 0);
}
