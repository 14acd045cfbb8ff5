using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Rotations in the game's left-handed space: +90 degrees about y take north to east.</summary>
public static class Rotations
{
    /// <summary>Rotates +z to the direction and keeps +y as close to <paramref name="up"/> as possible.</summary>
    public static Quaternion Look(Vector3 direction, Vector3 up)
    {
        var forward = direction.Normalized();
        if (forward == Vector3.Zero)
            return Quaternion.Identity;
        var right = Vector3.Cross(up, forward).Normalized();
        if (right == Vector3.Zero)
            right = Vector3.Cross(MathF.Abs(forward.Y) > 0.5f ? Vector3.UnitZ : Vector3.UnitY, forward).Normalized();
        var trueUp = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            trueUp.X, trueUp.Y, trueUp.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1));
    }

    public static Quaternion Look(Vector3 direction) => Look(direction, Vector3.UnitY);

    /// <summary>The smallest rotation from one direction to the other.</summary>
    public static Quaternion Between(Vector3 from, Vector3 to)
    {
        var start = from.Normalized();
        var end = to.Normalized();
        var cosine = Vector3.Dot(start, end);
        return cosine < -0.999999f
            ? Quaternion.CreateFromAxisAngle(Vectors.AnyAcross(start), MathF.PI)
            : Quaternion.Normalize(new Quaternion(Vector3.Cross(start, end), 1 + cosine));
    }

    /// <summary>A rotation by angles in degrees, first about z, then x, then y.</summary>
    public static Quaternion Euler(float x, float y, float z) =>
        Quaternion.CreateFromYawPitchRoll(Radians(y), Radians(x), Radians(z));

    public static Quaternion Euler(Vector3 degrees) => Euler(degrees.X, degrees.Y, degrees.Z);

    public static Quaternion Yaw(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, Radians(degrees));

    /// <summary>A rotation about the vector; its length is the angle in radians.</summary>
    public static Quaternion FromVector(Vector3 turn) => Quaternion.CreateFromAxisAngle(turn.Normalized(), turn.Length());

    /// <summary>The rotation's axis with the angle in radians as its length. Of the two possible angles, it is the smaller one.</summary>
    public static Vector3 ToRotationVector(this Quaternion rotation)
    {
        if (rotation.W < 0)
            rotation = -rotation;
        var axis = new Vector3(rotation.X, rotation.Y, rotation.Z);
        return axis.Normalized() * (2 * MathF.Atan2(axis.Length(), rotation.W));
    }

    /// <summary>The angle between two rotations, in degrees.</summary>
    public static float Angle(Quaternion a, Quaternion b) => Degrees(2 * MathF.Acos(Math.Min(1, Math.Abs(Quaternion.Dot(a, b)))));

    public static float Radians(float degrees) => degrees * (MathF.PI / 180);

    public static float Degrees(float radians) => radians * (180 / MathF.PI);
}
