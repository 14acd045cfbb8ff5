namespace Streethaul.Sim.Samples;

/// <summary>
/// Fits a character's steps to its aim. It walks forwards or sideways, and backwards if the directions of walking and aiming differ by more
/// than 99 degrees. The animator blends its clips by two values: forward, from -1 (backwards) to 1, and sideways, from -1 to 1.
/// </summary>
public readonly record struct WalkBlend
{
    public const float ANIMATOR_WALKING_VALUE = 0.3f, MINUMUM_LERP_VALUE = 0.1f, LERP_SPEED = 5, LERP_MULTIPLIER = 4;
    public const float walkingSpeed = 1.8f, runningSpeed = 4; // m/s
    public const float BACKWARD_PENALTY_SPEED = 0.7f;

    const float BackwardsFrom = 1.1f; // angle between aim and movement, in right angles

    /// <param name="aim">Direction of the aim on the ground; zero if the character doesn't aim.</param>
    /// <param name="movement">Direction of the movement on the ground. Its length is the strength of the input.</param>
    public WalkBlend(Vector2 aim, Vector2 movement)
    {
        Side = SignedAngle(aim, movement) / 90;
        IsBackwards = MathF.Abs(Side) > BackwardsFrom;
        if (IsBackwards)
            Side = SignedAngle(-aim, movement) / 90;
        Side = Math.Clamp(Side, -1, 1);
    }

    public float Side { get; }
    public bool IsBackwards { get; }

    /// <summary>The forward value that the animation approaches for an input of this strength.</summary>
    public float Target(float strength) => IsBackwards
        ? Math.Clamp(-strength, -1, -ANIMATOR_WALKING_VALUE)
        : Math.Clamp(strength, ANIMATOR_WALKING_VALUE, 1);

    /// <summary>Changes between forwards and backwards at once, so that the character doesn't stop in between.</summary>
    public float InWalkingDirection(float current) => IsBackwards ? -MathF.Abs(current) : MathF.Abs(current);

    /// <summary>Speed in metres per second for a full input.</summary>
    /// <param name="ahead">The animator's forward value.</param>
    /// <param name="share">The share of the running speed that the character can reach.</param>
    public static float Speed(float ahead, float share) =>
        walkingSpeed + MathF.Min(MathF.Abs(ahead), 1) * (runningSpeed * share - walkingSpeed);

    /// <summary>Moves the value towards its target. It does so faster when the character stops.</summary>
    public static float Ease(float current, float target, float seconds) =>
        current + (target - current) * Math.Clamp((target == 0 ? LERP_SPEED * LERP_MULTIPLIER : LERP_SPEED) * seconds, 0, 1);

    /// <summary>Angle in degrees; zero if one of the vectors has no length.</summary>
    static float SignedAngle(Vector2 a, Vector2 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        if (lengths < 1e-15f)
            return 0;
        var angle = Rotations.Degrees(MathF.Acos(Math.Clamp(Vector2.Dot(a, b) / lengths, -1, 1)));
        return a.X * b.Y - a.Y * b.X < 0 ? -angle : angle;
    }
}
