using System.Buffers.Binary;

namespace Streethaul.Sim;

/// <summary>Vectors, rotations and random values from seeds. All methods may be called from jobs.</summary>
public static class VantrelMathematicsExtension
{
    // Generators are passed by value: the caller's generator doesn't advance, so passing it again gives the same values.

    public static bool ChanceDropped(float chance, XorShift random) => chance >= 1 || chance > 0 && random.NextFloat() < chance;

    public static Vector3 RandomPointInBox(Vector3 center, Vector3 size, XorShift random)
    {
        var x = random.NextFloat();
        var y = random.NextFloat();
        var z = random.NextFloat();
        return center + size * (new Vector3(x, y, z) - new Vector3(0.5f));
    }

    /// <summary>A random point in a rectangle on the ground, which is rotated about its centre.</summary>
    public static Vector3 GetRandomPointInRectangle(XorShift random, Vector3 center, Quaternion rotation, float width, float height)
    {
        var x = random.NextFloat(-width / 2, width / 2);
        var z = random.NextFloat(-height / 2, height / 2);
        var offset = new Vector3(x, 0, z);
        return center + (rotation.IsIdentity ? offset : Vector3.Transform(offset, rotation));
    }

    /// <summary>The seed for one entity's random values. It changes once a second.</summary>
    public static uint GetSeed(float timeStamp, int entityIndex, int entityInQueryIndex) => unchecked(
        (uint)((entityIndex * entityInQueryIndex + entityIndex) * 148 ^ 397)
        + BinaryPrimitives.ReverseEndianness((uint)(int)MathF.Floor(timeStamp) + 1000));

    public static uint GetSeed(float timeStamp, int entityIndex, Vector3 position, int entityInQueryIndex) => unchecked(
        GetSeed(timeStamp, entityIndex, entityInQueryIndex) * 397 ^ (uint)(int)(position.X + position.Y + position.Z));

    public static XorShift GetRandomGen(float timeStamp, int entityIndex, int entityInQueryIndex = 0) =>
        XorShift.FromIndex(GetSeed(timeStamp, entityIndex, entityInQueryIndex));

    public static XorShift GetRandomGen(float timeStamp, Entity entity, int entityInQueryIndex = 0) =>
        GetRandomGen(timeStamp, entity.Index, entityInQueryIndex);

    public static XorShift GetRandomGen(float timeStamp, int entityIndex, Vector3 position, int entityInQueryIndex = 0) =>
        XorShift.FromIndex(GetSeed(timeStamp, entityIndex, position, entityInQueryIndex));

    public static float GetRandomValue(float min, float max, float timeStamp, int entityIndex, int entityInQueryIndex = 0) =>
        GetRandomGen(timeStamp, entityIndex, entityInQueryIndex).NextFloat(min, max);

    public static float GetRandomValue(Vector2 range, float timeStamp, int entityIndex, int entityInQueryIndex = 0) =>
        GetRandomValue(range.X, range.Y, timeStamp, entityIndex, entityInQueryIndex);

    public static Vector3 Flat(this Vector3 v) => new(v.X, 0, v.Z);
    public static Vector2 To2DSpace(this Vector3 v) => new(v.X, v.Z);
    public static Vector3 To3DSpace(this Vector2 v) => new(v.X, 0, v.Y);

    /// <summary>Whether the direction from a to c differs by less than 90° from that to b, and c isn't farther from a than b is.</summary>
    public static bool IsBetween3DSpace(Vector3 a, Vector3 b, Vector3 c) =>
        Vector3.Dot(b - a, c - a) > 0 && Vector3.DistanceSquared(a, b) >= Vector3.DistanceSquared(a, c);

    /// <summary>Allows a difference of a centimetre. The overload's precision is a squared distance.</summary>
    public static bool IsEqual(this Vector3 lhs, Vector3 rhs) => lhs.IsEqual(rhs, 0.0001f);
    public static bool IsEqual(this Vector3 lhs, Vector3 rhs, float precision) => Vector3.DistanceSquared(lhs, rhs) < precision;

    public static Vector3 RotatePointRelative(Vector3 center, Vector3 point, Quaternion rotation) =>
        center + Vector3.Transform(point - center, rotation);

    /// <param name="planeNormal">Must have length 1.</param>
    public static Vector3 ProjectOnPlane(Vector3 srcVector, Vector3 planeNormal) =>
        srcVector - planeNormal * Vector3.Dot(srcVector, planeNormal);

    /// <summary>The result may lie outside the segment between the two points.</summary>
    public static Vector3 NearestPointOnLine(Vector3 start, Vector3 end, Vector3 source)
    {
        var direction = Vector3.Normalize(end - start);
        return start + direction * Vector3.Dot(source - start, direction);
    }

    /// <summary>The angle between two directions, seen from above, in radians. Left is positive.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to)
    {
        var angle = MathF.Atan2(to.Z, to.X) - MathF.Atan2(from.Z, from.X);
        if (angle > MathF.PI)
            return angle - 2 * MathF.PI;
        return angle < -MathF.PI ? angle + 2 * MathF.PI : angle;
    }

    /// <summary>The angle is in radians.</summary>
    public static void ToAngleAxis(this Quaternion rotation, out float angle, out Vector3 axis)
    {
        var w = float.IsNaN(rotation.W) ? 1 : Math.Clamp(rotation.W, -1, 1);
        angle = 2 * MathF.Acos(w);
        var sine = MathF.Sqrt(1 - w * w);
        axis = sine > 0.0001f ? new Vector3(rotation.X, rotation.Y, rotation.Z) / sine : Vector3.UnitY;
    }
}
