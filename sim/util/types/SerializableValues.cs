/*
 * Converts both ways between the math types and records of bare floats, implicitly and number by
 * number, so a plain assignment is enough.
 */
namespace Streethaul.Sim;

// Types for saving vectors and rotations as plain numbers.

public record struct SerializableVector3(float x, float y, float z)
{
    public override readonly string ToString() => $"[{x}, {y}, {z}]";

    public static implicit operator Vector3(SerializableVector3 v) => new(v.x, v.y, v.z);
    public static implicit operator SerializableVector3(Vector3 v) => new(v.X, v.Y, v.Z);
}

/// <summary>
/// Nothing is normalized: a default value becomes the quaternion 0, 0, 0, 0, which isn't a
/// rotation.
/// </summary>
public record struct SerializableQuaternion(float x, float y, float z, float w)
{
    public override readonly string ToString() => $"[{x}, {y}, {z}, {w}]";

    public static implicit operator Quaternion(SerializableQuaternion q) => new(q.x, q.y, q.z, q.w);
    public static implicit operator SerializableQuaternion(Quaternion q) => new(q.X, q.Y, q.Z, q.W);
}
