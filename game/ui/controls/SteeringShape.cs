namespace Streethaul.Ui;

/// <summary>
/// Softens steering so that a key, which is either 0 or full, does not throw a fast truck over: the wheel turns in over
/// a quarter of a second and only as far as the speed allows.
/// </summary>
public sealed class SteeringShape
{
    const float SidewaysAcceleration = 3.5f, Wheelbase = 3.8f, FullLock = 45;
    const float TurnInSeconds = 0.25f, TurnBackSeconds = 0.15f, StickShare = 1.5f;

    float keyed;

    /// <summary>Signed km/h of the truck; whoever drives keeps it up to date.</summary>
    public float SpeedKmh { get; set; }

    /// <summary>The truck itself takes lock away between 20 km/h and this speed.</summary>
    public float TopSpeedKmh { get; set; } = 130;

    public float Shape(float digital, float analog, float seconds)
    {
        var most = MostForKeys(SpeedKmh, TopSpeedKmh);
        Turn(digital * most, seconds);
        var stick = analog * MostForSticks(SpeedKmh, TopSpeedKmh);
        return InputAction.Stronger(keyed, stick);
    }

    /// <summary>The share of full lock that keeps the sideways pull at 3.5 m/s².</summary>
    public static float MostForKeys(float speedKmh, float topSpeedKmh)
    {
        var speed = speedKmh / 3.6f;
        if (MathF.Abs(speed) < 0.1f)
            return 1;
        var taken = Math.Clamp((speedKmh - 20) / (topSpeedKmh - 20), 0, 0.99f);
        var angle = Rotations.Degrees(MathF.Atan(SidewaysAcceleration * Wheelbase / (speed * speed)));
        return MathF.Min(1, angle / (FullLock * (1 - taken)));
    }

    /// <summary>A stick may ask for more: it can be held at any angle.</summary>
    public static float MostForSticks(float speedKmh, float topSpeedKmh) => MathF.Min(1, MostForKeys(speedKmh, topSpeedKmh) * StickShare);

    void Turn(float target, float seconds)
    {
        var turnsBack = MathF.Abs(target) < MathF.Abs(keyed) || target * keyed < 0;
        var step = seconds / (turnsBack ? TurnBackSeconds : TurnInSeconds);
        keyed = MathF.Abs(target - keyed) <= step ? target : keyed + MathF.CopySign(step, target - keyed);
    }
}
