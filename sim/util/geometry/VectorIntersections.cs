namespace Streethaul.Sim;

public static partial class VectorExtensions
{
    /// <summary>Where two segments cross, seen from above. A crossing at a segment's start doesn't count, one at its end does.</summary>
    public static Vector3 GetIntersectionPointCoordinates3DSpaceWithCheckIntersection(
        Vector3 a1,
        Vector3 a2,
        Vector3 b1,
        Vector3 b2,
        bool flat = true) =>
        FindCrossing(a1, a2, b1, b2, flat) ?? Vector3.Zero;

    /// <summary>Where two endless lines cross, seen from above.</summary>
    public static Vector3 GetIntersectionPointCoordinates3DSpace(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, bool flat = true) =>
        Cross(a1, a2, b1, b2, flat) ?? Vector3.Zero;

    /// <summary>Where two segments cross, or null. Unlike the methods above, it can return the world's origin.</summary>
    internal static Vector3? FindCrossing(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, bool flat = true) =>
        Cross(a1, a2, b1, b2, flat) is { } crossing && IsBetween3DSpace(a1, a2, crossing) && IsBetween3DSpace(b1, b2, crossing)
            ? crossing
            : null;

    static Vector3? Cross(Vector3 a1, Vector3 a2, Vector3 b1, Vector3 b2, bool flat)
    {
        if (!LineCrossing.Find(a1, a2, b1, b2, out _, out var along))
            return null;
        var crossing = b1 + (b2 - b1) * along;
        return flat ? crossing.Flat() : crossing;
    }

    public static Vector2 GetIntersectionPointCoordinates(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2) =>
        Cross(
            a1.ToVector3_3DSpace(),
            a2.ToVector3_3DSpace(),
            b1.ToVector3_3DSpace(),
            b2.ToVector3_3DSpace(),
            flat: true)?.ToVector2_2DSpace()
        ?? Vector2.Zero;

    /// <summary>
    /// Finds where two endless lines meet. If they only pass each other, returns false and the point halfway between them; for parallel
    /// lines, false and zero.
    /// </summary>
    public static bool LineLineIntersection(Vector3 origin1, Vector3 dir1, Vector3 origin2, Vector3 dir2, out Vector3 intersection)
    {
        intersection = default;
        var across = Vector3.Cross(dir1, dir2);
        var lengthSquared = across.LengthSquared();
        if (lengthSquared <= 1e-4f)
            return false;
        var offset = origin2 - origin1;
        var point1 = origin1 + dir1 * (Vector3.Dot(Vector3.Cross(offset, dir2), across) / lengthSquared);
        var point2 = origin2 + dir2 * (Vector3.Dot(Vector3.Cross(offset, dir1), across) / lengthSquared);
        var meets = Vector3.DistanceSquared(point1, point2) < 1e-6f;
        intersection = meets ? point1 : (point1 + point2) / 2;
        return meets;
    }

    /// <summary>Returns how many times the endless line through two points crosses a circle.</summary>
    public static int BetweenLineAndCircle(Vector2 circleCenter, float circleRadius, Vector2 point1, Vector2 point2,
        out Vector2 intersection1, out Vector2 intersection2)
    {
        const double Tolerance = 1e-7;
        intersection1 = default;
        intersection2 = default;
        var line = point2 - point1;
        var fromCenter = point1 - circleCenter;
        double a = line.LengthSquared();
        if (a <= Tolerance)
            return 0;
        double b = 2 * Vector2.Dot(fromCenter, line);
        double c = fromCenter.LengthSquared() - circleRadius * circleRadius;
        var discriminant = b * b - 4 * a * c;
        if (discriminant <= -Tolerance)
            return 0;
        if (discriminant < Tolerance)
        {
            intersection1 = point1 + line * (float)(-b / (2 * a));
            return 1;
        }
        var root = Math.Sqrt(discriminant);
        intersection1 = point1 + line * (float)((root - b) / (2 * a));
        intersection2 = point1 + line * (float)((-b - root) / (2 * a));
        return 2;
    }

    public static int BetweenLineAndCircle(Vector3 circleCenter, float circleRadius, Vector3 point1, Vector3 point2,
        out Vector2 intersection1, out Vector2 intersection2) =>
        BetweenLineAndCircle(circleCenter.ToVector2_2DSpace(), circleRadius, point1.ToVector2_2DSpace(), point2.ToVector2_2DSpace(),
            out intersection1, out intersection2);
}
