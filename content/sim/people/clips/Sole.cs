namespace Streethaul.Content;

/// <summary>Calculates how the slim man's shoe rolls over the ground: from the heel to the ball, and on to the raised tip.</summary>
static class Sole
{
    public const float AnkleHeight = 0.08f;

    // Points of the sole that can bear weight, relative to the ankle. Here y is up and x is forward.
    public static readonly Vector2 Heel = new(-0.07f, -AnkleHeight);
    public static readonly Vector2 Ball = new(0.115f, -AnkleHeight);
    public static readonly Vector2 Tip = new(0.2f, 0.018f - AnkleHeight);

    static readonly float tipDownAt = MathF.Atan2(Tip.Y - Ball.Y, Tip.X - Ball.X);

    /// <summary>
    /// Returns where the ankle is when the foot is tilted, and the sole has rolled over the ground without sliding. While the foot is flat,
    /// the ankle is above the origin.
    /// </summary>
    /// <param name="degrees">Tilt of the foot: positive if the heel is lifted, negative if the tip is.</param>
    public static Vector2 AnkleOver(float degrees)
    {
        var angle = Rotations.Radians(degrees);
        if (angle <= 0)
            return new Vector2(Heel.X, 0) - Turned(Heel, angle);
        if (angle <= tipDownAt)
            return new Vector2(Ball.X, 0) - Turned(Ball, angle);
        return new Vector2(Ball.X + Vector2.Distance(Ball, Tip), 0) - Turned(Tip, angle);
    }

    /// <summary>Returns the same for a foot that points to the side, which also rolls to that side.</summary>
    public static Vector3 AnkleOver(float degrees, float yaw)
    {
        var ankle = AnkleOver(degrees);
        return Vector3.Transform(new Vector3(0, ankle.Y, ankle.X), Rotations.Yaw(yaw));
    }

    static Vector2 Turned(Vector2 point, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(point.X * cos + point.Y * sin, point.Y * cos - point.X * sin);
    }
}
