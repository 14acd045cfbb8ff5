namespace Streethaul.Sim;

/// <summary>Operations on points. The zero vector means "no point", so a result at the world's origin counts as none.</summary>
public static partial class VectorExtensions
{
    const float EqualDistanceSquared = 1e-10f; // square metres

    /// <summary>Whether the vector is zero, which means "no point".</summary>
    public static bool IsNone(this Vector3 v) => v.LengthSquared() < EqualDistanceSquared;

    public static Vector2 ToVector2(this Vector3 v) => new(v.X, v.Y);
    public static Vector2 ToVector2_2DSpace(this Vector3 v) => new(v.X, v.Z);
    public static Vector3 ToVector3_3DSpace(this Vector2 v) => new(v.X, 0, v.Y);
    public static Vector3 SetY(this Vector3 v, float y) => v with { Y = y };
    public static void SetY(this Transform transform, float y) => transform.Position = transform.Position with { Y = y };
    public static Vector3 Divide(this Vector3 a, Vector3 b) => a / b;

    /// <summary>Tests for exact equality. The extension method of the same name allows a centimetre.</summary>
    public static bool IsEqual(Vector3 a, Vector3 b) => a.IsEqual(b, float.Epsilon);
    public static bool IsEqual(this Vector2 a, Vector2 b) => a.IsEqual(b, float.Epsilon);

    /// <summary>The precision is a squared distance.</summary>
    public static bool IsEqual(this Vector2 a, Vector2 b, float precision) => Vector2.DistanceSquared(a, b) < precision;

    /// <summary>
    /// The angle from <paramref name="forward"/> to <paramref name="v"/> about the axis, in degrees. It is positive to the right.
    /// </summary>
    public static float AngleOffAroundAxis(Vector3 v, Vector3 forward, Vector3 axis)
    {
        var right = Vector3.Cross(axis, forward).Normalized();
        var front = Vector3.Cross(right, axis).Normalized();
        return Rotations.Degrees(MathF.Atan2(Vector3.Dot(v, right), Vector3.Dot(v, front)));
    }

    /// <summary>
    /// The angle between two directions of length 1 in the plane of x and y, in degrees. It is at most 90, also for directions that are
    /// farther apart.
    /// </summary>
    public static float TestAngle(Vector3 targetDirection, Vector3 forward) =>
        Rotations.Degrees(MathF.Asin(targetDirection.X * forward.Y - targetDirection.Y * forward.X));

    /// <summary>
    /// Rounds each Euler angle, counted from 0 to 360 degrees, to a multiple of the given one. So 340° becomes 350° in steps of 50.
    /// </summary>
    public static Quaternion RoundAngle(this Quaternion rotation, float roundAngle)
    {
        var angles = EulerOf(rotation);
        return Rotations.Euler(Rounded(angles.X), Rounded(angles.Y), Rounded(angles.Z));

        float Rounded(float angle) => MathF.Round((angle < 0 ? angle + 360 : angle) / roundAngle) * roundAngle;
    }

    public static void RoundAngle(this Transform transform, float roundAngle) =>
        transform.Rotation = transform.Rotation.RoundAngle(roundAngle);

    /// <summary>Returns Euler angles in degrees, as <see cref="Rotations.Euler"/> takes them.</summary>
    public static Vector3 EulerOf(Quaternion rotation)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, rotation);
        var pitch = MathF.Asin(Math.Clamp(-forward.Y, -1, 1));
        var looksUpright = MathF.Abs(forward.Y) > 0.99999f;
        var level = looksUpright ? Vector3.Transform(Vector3.UnitX, rotation) : forward;
        var yaw = looksUpright ? MathF.Atan2(-level.Z, level.X) : MathF.Atan2(level.X, level.Z);
        var unrolled = Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
        var right = Vector3.Transform(Vector3.UnitX, Quaternion.Conjugate(unrolled) * rotation);
        var roll = MathF.Atan2(right.Y, right.X);
        return new Vector3(Rotations.Degrees(pitch), Rotations.Degrees(yaw), Rotations.Degrees(roll));
    }
}
