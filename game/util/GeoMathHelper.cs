using System.Numerics;

namespace Streethaul.Util;

/// <summary>Converts between coordinates and a flat map of the earth, measures angles on a sphere, and rotates vectors.</summary>
public static class GeoMathHelper
{
    public const float EarthRadiusKM = 6371, EarthCircumferenceKM = 40030.17578125f;

    // ---- positions on a flat map of the given size, whose origin lies at 180 degrees west and 90 degrees south ----

    public static Vector3 LonLatToVector3Flat(float lon, float lat, int width, int height)
    {
        var x = (int)((lon + 180) * (width / 360f));
        var north = (int)((90 - lat) * (height / 180f));
        return new Vector3(x, 0, height - north);
    }

    public static Vector3 LonLatToVector3FlatPrecision(float lon, float lat, int width, int height) =>
        new((lon + 180) * width / 360, 0, height - (90 - lat) * height / 180);

    public static Vector2 Vector3FlatToLonLat(Vector3 point, int width, int height) =>
        new(point.X / (width / 360f) - 180, point.Z / (height / 180f) - 90);

    // ---- distances ----

    /// <summary>The angle between both points as seen from the centre of the sphere, in degrees. The radius has no effect.</summary>
    public static float DistanceBetweenPointsOnPlane(float lat1, float lon1, float lat2, float lon2, float radius)
    {
        var a = Rotations.Radians(lat1);
        var b = Rotations.Radians(lat2);
        var between = Rotations.Radians(lon1 - lon2);
        return Rotations.Degrees(
            MathF.Acos(Math.Clamp(MathF.Sin(a) * MathF.Sin(b) + MathF.Cos(a) * MathF.Cos(b) * MathF.Cos(between), -1, 1)));
    }

    /// <summary>The angle between both points as seen from the centre of the sphere, in radians.</summary>
    public static float DistanceBetweenPointsOnUnitSphere(Vector3 a, Vector3 b) =>
        MathF.Atan2(Vector3.Cross(a, b).Length(), Vector3.Dot(a, b));

    // ---- rotations ----

    public static Vector3 RotateAroundAxis(Vector3 point, Vector3 axis, float angle) =>
        RotateAroundAxis(point, axis, MathF.Sin(angle), MathF.Cos(angle));

    public static Vector3 RotateAroundAxis(Vector3 point, Vector3 axis, float sin, float cos) =>
        point * cos + Vector3.Cross(axis, point) * sin + axis * Vector3.Dot(axis, point) * (1 - cos);

    /// <summary>
    /// Rotates a vector by the rotation that turns the start direction into the end direction. Both directions must have length 1.
    /// </summary>
    public static Vector3 RotateBetweenDirections(Vector3 vector, Vector3 start, Vector3 end)
    {
        var axis = Vector3.Cross(start, end);
        return RotateAroundAxis(vector, axis.Normalized(), axis.Length(), Vector3.Dot(start, end));
    }
}
