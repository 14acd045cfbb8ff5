using System.Drawing;
using System.Globalization;
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Comparisons with a tolerance, rounding, and calculations with boxes and angles. All methods can be called on any thread.
/// </summary>
public static class GeneralUtility
{
    /// <summary>If a new value differs from the stored one by less than this, property setters ignore it.</summary>
    public const float Tolerance = 1e-4f;

    const float SmallestNormal = 1.17549435e-38f;

    // ---- comparing two values ----

    public static bool IsEqual(float a, float b, float epsilon) => MathF.Abs(a - b) < epsilon;

    public static bool IsEqual(Vector3 a, Vector3 b, float epsilon) => IsZero(a - b, epsilon);

    public static bool IsEqual(Quaternion a, Quaternion b, float epsilon) =>
        NoneBeyond(new Vector4(a.X - b.X, a.Y - b.Y, a.Z - b.Z, a.W - b.W), epsilon);

    public static bool IsEqual(Engine.Color a, Engine.Color b, float epsilon) => NoneBeyond(a.ToVector() - b.ToVector(), epsilon);

    public static bool IsEqual(Bounds a, Bounds b, float epsilon) => IsEqual(a.Min, b.Min, epsilon) && IsEqual(a.Max, b.Max, epsilon);

    public static bool IsEqual(RectangleF a, RectangleF b, float epsilon) =>
        NoneBeyond(new Vector4(a.X - b.X, a.Y - b.Y, a.Width - b.Width, a.Height - b.Height), epsilon);

    /// <summary>Compares the times and values of the keys, but not their tangents.</summary>
    public static bool IsEqual(Curve a, Curve b)
    {
        if (a.Keys.Count != b.Keys.Count)
            return false;
        for (var i = 0; i < a.Keys.Count; i++)
            if (a.Keys[i].Time != b.Keys[i].Time || a.Keys[i].Value != b.Keys[i].Value)
                return false;
        return true;
    }

    static bool NoneBeyond(Vector4 difference, float epsilon)
    {
        var d = Vector4.Abs(difference);
        return !(d.X > epsilon || d.Y > epsilon || d.Z > epsilon || d.W > epsilon);
    }

    public static bool IsEqualFast(Vector3 a, Vector3 b, float epsilon) => Vector3.DistanceSquared(a, b) < epsilon * epsilon;

    public static bool IsEqualFast(Vector2 a, Vector2 b, float epsilon) => Vector2.DistanceSquared(a, b) < epsilon * epsilon;

    public static bool IsEqualFast(Quaternion a, Quaternion b, float epsilon) => (a - b).LengthSquared() < epsilon * epsilon;

    // ---- comparing with zero ----

    public static bool IsZero(float value, float epsilon) => value > -epsilon && value < epsilon;

    public static bool IsZero(double value, double epsilon) => value > -epsilon && value < epsilon;

    public static bool IsZero(Vector3 a, float epsilon) => IsZero(a.X, epsilon) && IsZero(a.Y, epsilon) && IsZero(a.Z, epsilon);

    public static bool IsZero(Quaternion a, float epsilon) => IsZero(new Vector3(a.X, a.Y, a.Z), epsilon) && IsZero(a.W, epsilon);

    public static bool IsZeroFast(Vector2 value, float epsilon) => value.LengthSquared() < epsilon * epsilon;

    // ---- points and boxes ----

    public static bool IsInsideBoundsIgnoringY(Bounds bounds, Vector3 point) =>
        point.X >= bounds.Min.X && point.X <= bounds.Max.X && point.Z >= bounds.Min.Z && point.Z <= bounds.Max.Z;

    public static bool PointInsideCameraFrustum(Vector3 point, Camera camera) =>
        camera.WorldToViewport(point) is { X: >= 0 and <= 1, Y: >= 0 and <= 1, Z: > 0 };

    /// <summary>
    /// Returns the nearest multiple of <paramref name="roundPoint"/>. A value exactly in the middle is rounded away from zero.
    /// </summary>
    public static float RoundToClosest(float value, float roundPoint)
    {
        if (roundPoint <= 0)
            return value;
        var size = MathF.Abs(value);
        var rest = size % roundPoint;
        var rounded = rest < roundPoint - rest ? size - rest : size + roundPoint - rest;
        return value < 0 ? -rounded : rounded;
    }

    public static Vector3 RoundToClosest(Vector3 value, float roundPoint) =>
        new(RoundToClosest(value.X, roundPoint), RoundToClosest(value.Y, roundPoint), RoundToClosest(value.Z, roundPoint));

    /// <param name="amount">Angle in degrees.</param>
    public static Vector3 RotateAroundCenter(Vector3 point, Vector3 center, Vector3 upDirection, float amount) =>
        center + Vector3.Transform(point - center, Quaternion.CreateFromAxisAngle(upDirection.Normalized(), Rotations.Radians(amount)));

    /// <param name="amount">Angle in radians, from the x axis towards the z axis.</param>
    public static Vector3 RotateAroundCenterXZ(Vector3 point, Vector3 center, float amount)
    {
        var (sin, cos) = MathF.SinCos(amount);
        var d = point - center;
        return new Vector3(center.X + d.X * cos - d.Z * sin, point.Y, center.Z + d.X * sin + d.Z * cos);
    }

    public static Bounds TransformBounds(Bounds localBounds, in Matrix4x4 aToB) => localBounds.Transformed(aToB);

    public static Bounds TransformBoundsToWorldSpace(Bounds localBounds, Transform t) => localBounds.Transformed(t.World);

    public static Bounds TransformBoundsToLocalSpace(Bounds worldBounds, Transform t) =>
        Matrix4x4.Invert(t.World, out var toLocal) ? worldBounds.Transformed(toLocal) : default;

    // ---- numbers, angles and texts ----

    /// <summary>Returns the value, enlarged by a factor. The smaller the value is, the larger is the factor.</summary>
    public static float BoostedValue(float x, float k, float p) => (k / MathF.Pow(x, p) + 1) * x;

    /// <summary>
    /// Returns a unit vector, or zero if the vector has no length. Unlike <c>Normalized</c>, it also works for very short vectors.
    /// </summary>
    internal static Vector3 Unit(Vector3 v)
    {
        var squared = v.LengthSquared();
        return squared > SmallestNormal ? v / MathF.Sqrt(squared) : Vector3.Zero;
    }

    /// <summary>The angle between two directions in degrees. It is negative if the rotation about the axis is backwards.</summary>
    public static float SignedAngle(Vector3 from, Vector3 to, Vector3 axis)
    {
        var start = Unit(from);
        var end = Unit(to);
        var angle = Rotations.Degrees(MathF.Acos(Math.Clamp(Vector3.Dot(start, end), -1, 1)));
        return Vector3.Dot(Unit(axis), Vector3.Cross(start, end)) < 0 ? -angle : angle;
    }

    /// <summary>Converts a number of bytes to a text. For example, 1536 becomes "2 kb".</summary>
    public static string GetMemorySizeFormat(float size)
    {
        var number = size;
        var unit = 0;
        while (number > 999 && unit < 3)
        {
            number /= 1024;
            unit++;
        }
        return MathF.Round(number).ToString(CultureInfo.InvariantCulture) + " " + unitNames[unit];
    }

    static readonly string[] unitNames = ["bytes", "kb", "mb", "gb"];
}
