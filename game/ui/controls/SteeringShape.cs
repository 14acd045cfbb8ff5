namespace Streethaul.Ui;

/// <summary>
/// Limits steering. A key is either pressed or not, and full steering would turn a fast truck over. So the wheels turn within
/// a quarter of a second, and only as far as the speed allows.
/// </summary>
public sealed class SteeringShape
{
    const float SidewaysAcceleration = 3.5f, Wheelbase = 3.8f, FullLock = 45;
    const float TurnInSeconds = 0.25f, TurnBackSeconds = 0.15f, StickShare = 1.5f;

    float keySteering;

    /// <summary>The truck's speed in km/h, negative in reverse. The component that drives the truck must keep it up to date.</summary>
    public float SpeedKmh { get; set; }

    /// <summary>Between 20 km/h and this speed, the truck itself reduces the steering angle.</summary>
    public float TopSpeedKmh { get; set; } = 130;

    public float Shape(float digital, float analog, float seconds)
    {
        var limit = LimitForKeys(SpeedKmh, TopSpeedKmh);
        Turn(digital * limit, seconds);
        var stick = analog * LimitForSticks(SpeedKmh, TopSpeedKmh);
        return InputAction.Stronger(keySteering, stick);
    }

    /// <summary>Returns the largest share of the full steering angle at which the sideways acceleration isn't above 3.5 m/s².</summary>
    public static float LimitForKeys(float speedKmh, float topSpeedKmh)
    {
        var speed = speedKmh / 3.6f;
        if (MathF.Abs(speed) < 0.1f)
            return 1;
        var taken = Math.Clamp((speedKmh - 20) / (topSpeedKmh - 20), 0, 0.99f);
        var angle = Rotations.Degrees(MathF.Atan(SidewaysAcceleration * Wheelbase / (speed * speed)));
        return MathF.Min(1, angle / (FullLock * (1 - taken)));
    }

    /// <summary>Sticks may steer further than keys, because they can be held at any angle.</summary>
    public static float LimitForSticks(float speedKmh, float topSpeedKmh) => MathF.Min(1, LimitForKeys(speedKmh, topSpeedKmh) * StickShare);

    void Turn(float target, float seconds)
    {
        var turnsBack = MathF.Abs(target) < MathF.Abs(keySteering) || target * keySteering < 0;
        var step = seconds / (turnsBack ? TurnBackSeconds : TurnInSeconds);
        keySteering = MathF.Abs(target - keySteering) <= step ? target : keySteering + MathF.CopySign(step, target - keySteering);
    }
}
