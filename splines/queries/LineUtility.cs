using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Finds nearest points on straight lines. All directions must be unit vectors.</summary>
public static class LineUtility
{
    public static Vector3 GetNearestPoint(Vector3 start, Vector3 direction, Vector3 point, out float time)
    {
        time = Vector3.Dot(direction, point - start);
        return start + direction * time;
    }

    public static Vector3 GetNearestPoint(Vector3 start, Vector3 direction, Vector3 point, float minTime, float maxTime) =>
        start + direction * Math.Max(Math.Min(Vector3.Dot(direction, point - start), maxTime), minTime);

    /// <summary>Returns the point on the first line that is nearest to the second line.</summary>
    /// <param name="time">Distance from p1 to the point. It is positive against the line's direction.</param>
    public static Vector3 GetNearestPointOnLineFromLine(Vector3 p1, Vector3 d1, Vector3 p2, Vector3 d2, out float time)
    {
        var across = Vector3.Cross(d1, d2);
        time = -Vector3.Dot(Vector3.Cross(p2 - p1, d2), across) / across.LengthSquared();
        return p1 - d1 * time;
    }

    public static Vector3 GetNearestPointOnLineFromLine(Vector3 p1, Vector3 d1, Vector3 p2, Vector3 d2, float maxLength, bool noBackwards)
    {
        GetNearestPointOnLineFromLine(p1, d1, p2, d2, out var time);
        if (noBackwards && time < 0)
            time = 0;
        if (maxLength > 0 && time > maxLength)
            time = maxLength;
        return p1 - d1 * time;
    }

    /// <summary>Distance from the place to a line of several points, seen from above; 0 if the line is empty.</summary>
    public static float DistanceOnGround(ReadOnlySpan<Vector3> line, Vector3 place)
    {
        var nearest = float.PositiveInfinity;
        for (var i = 1; i < line.Length; i++)
        {
            var start = line[i - 1].OnGround();
            var side = line[i].OnGround() - start;
            var length = side.Length();
            if (length > 0)
                nearest = MathF.Min(
                    nearest,
                    Vector3.Distance(place.OnGround(), GetNearestPoint(start, side / length, place.OnGround(), 0, length)));
        }
        return float.IsFinite(nearest) ? nearest : 0;
    }
}
