using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Compares rotations by their angles, so that a full turn doesn't count as a change.</summary>
public static class MonitorAngles
{
    /// <summary>The angles about x, y and z in degrees. Each is at least 0 and less than 360.</summary>
    public static Vector3 Of(Quaternion q)
    {
        var sineX = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        var isUpright = MathF.Abs(sineX) > 0.99999f;
        var y = isUpright ? 2 * MathF.Atan2(q.Y, q.W) : MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
        var z = isUpright ? 0 : MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        return new Vector3(Positive(MathF.Asin(sineX)), Positive(y), Positive(z));
    }

    static float Positive(float radians)
    {
        var degrees = Rotations.Degrees(radians) % 360;
        return degrees < 0 ? degrees + 360 : degrees;
    }

    public static bool Differ(Quaternion a, Quaternion b) => !GeneralUtility.IsEqual(Of(a), Of(b), GeneralUtility.Tolerance);
}
