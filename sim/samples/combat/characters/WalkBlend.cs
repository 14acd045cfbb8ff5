namespace Streethaul.Sim.Samples;

/// <summary>
/// How somebody's steps go with where he aims: ahead, aside, or backwards when his way leads more than 99 degrees away from
/// his aim. His animator mixes its steps by two values: ahead, from -1 for backwards to 1, and aside, from -1 to 1.
/// </summary>
public readonly record struct WalkBlend
{
    public const float ANIMATOR_WALKING_VALUE = 0.3f, MINUMUM_LERP_VALUE = 0.1f, LERP_SPEED = 5, LERP_MULTIPLIER = 4;
    public const float walkingSpeed = 1.8f, runningSpeed = 4; // m/s
    public const float BACKWARD_PENALTY_SPEED = 0.7f;

    const float BackwardsFrom = 1.1f; // right angles

    /// <param name="aim">On the ground; zero for somebody who doesn't aim.</param>
    /// <param name="way">Likewise, as long as his input is strong.</param>
    public WalkBlend(Vector2 aim, Vector2 way)
    {
        Side = SignedAngle(aim, way) / 90;
        IsBackwards = MathF.Abs(Side) > BackwardsFrom;
        if (IsBackwards)
            Side = SignedAngle(-aim, way) / 90;
        Side = Math.Clamp(Side, -1, 1);
    }

    public float Side { get; }
    public bool IsBackwards { get; }

    /// <summary>The blend ahead to which somebody comes who walks with that strength.</summary>
    public float Target(float strength) => IsBackwards
        ? Math.Clamp(-strength, -1, -ANIMATOR_WALKING_VALUE)
        : Math.Clamp(strength, ANIMATOR_WALKING_VALUE, 1);

    /// <summary>Turns round at once between ahead and backwards, instead of standing for a moment.</summary>
    public float Turned(float current) => IsBackwards ? -MathF.Abs(current) : MathF.Abs(current);

    /// <summary>Metres a second for a full input.</summary>
    /// <param name="share">Of the highest speed.</param>
    public static float Speed(float ahead, float share) =>
        walkingSpeed + MathF.Min(MathF.Abs(ahead), 1) * (runningSpeed * share - walkingSpeed);

    /// <summary>Who stops does it faster than who starts.</summary>
    public static float Ease(float current, float target, float seconds) =>
        current + (target - current) * Math.Clamp((target == 0 ? LERP_SPEED * LERP_MULTIPLIER : LERP_SPEED) * seconds, 0, 1);

    /// <summary>Degrees; zero when either has no length.</summary>
    static float SignedAngle(Vector2 a, Vector2 b)
    {
        float lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        if (lengths < 1e-15f)
            return 0;
        float angle = Rotations.Degrees(MathF.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1, 1)));
        return a.X * b.Y - a.Y * b.X < 0 ? -angle : angle;
    }
}
