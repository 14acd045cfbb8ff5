namespace Streethaul.Sim;

public static partial class VectorExtensions
{
    public static Vector3 NearestPointOnLine(Vector3 linePoint, Vector3 lineDirection, Vector3 sourcePoint) =>
        FindNearestPointOnLine(linePoint, lineDirection.Normalized(), sourcePoint);

    public static Vector3 NearestPointOnLine(Line line, Vector3 sourcePoint) =>
        NearestPointOnLine(line.A1, line.A2 - line.A1, sourcePoint);

    /// <summary>The direction must have length 1.</summary>
    public static Vector3 FindNearestPointOnLine(Vector3 origin, Vector3 direction, Vector3 point) =>
        origin + direction * Vector3.Dot(point - origin, direction);

    /// <summary>Extends each segment between neighbouring points to an endless line, so the result may lie outside the segments.</summary>
    public static Vector3 FindNearestPointOnLine(Vector3[]? points, Vector3 targetPoint)
    {
        Vector3 nearest = default;
        var least = float.MaxValue;
        for (var i = 0; i + 1 < (points?.Length ?? 0); i++)
        {
            var projection = NearestPointOnLine(points![i], points[i + 1] - points[i], targetPoint);
            var distance = Vector3.DistanceSquared(projection, targetPoint);
            if (distance >= least)
                continue;
            least = distance;
            nearest = projection;
        }
        return nearest;
    }

    /// <summary>Whether the direction from a to c differs by less than 90° from that to b, and c isn't farther from a than b is.</summary>
    public static bool IsBetween(Vector2 a, Vector2 b, Vector2 c) =>
        Vector2.Dot(b - a, c - a) > 0 && (b - a).LengthSquared() >= (c - a).LengthSquared();

    public static bool IsBetween3DSpace(Vector3 a, Vector3 b, Vector3 c) =>
        IsBetween(a.ToVector2_2DSpace(), b.ToVector2_2DSpace(), c.ToVector2_2DSpace());

    /// <summary>Whether c lies roughly between a and b, but close to neither of them. It may lie beside the line.</summary>
    public static bool IsBetween2(Vector2 a, Vector2 b, Vector2 c) => Vector2.Dot(b - c, c - a) > 0.98f;

    /// <summary>A point beside the source point: to the right, seen towards the target, if the offset is positive.</summary>
    public static Vector3 GetParallelPointAtSourceRelativeTargetLine(Vector3 sourcePoint, Vector3 targetPoint, float sideOffset) =>
        GetParallelPointAtSourceRelativeForward(sourcePoint, (targetPoint - sourcePoint).Normalized(), sideOffset);

    public static Vector3 GetParallelPointAtSourceRelativeForward(Vector3 sourcePoint, Vector3 forward, float sideOffset) =>
        sourcePoint + forward.RightOnGround() * sideOffset;

    public static T? FindClosestTarget<T>(this IEnumerable<T> targets, Vector3 position) where T : Component =>
        targets.MinBy(target => Vector3.DistanceSquared(target.Transform.Position, position));

    public static Transform? FindClosestTarget(this IEnumerable<Transform> targets, Vector3 position) =>
        targets.MinBy(target => Vector3.DistanceSquared(target.Position, position));

    public static Vector3 FindClosestTarget(this IEnumerable<Vector3> targets, Vector3 position) =>
        targets.OrderBy(target => Vector3.DistanceSquared(target, position)).FirstOrDefault();

    public static Vector3 FindClosestTarget(Vector3 sourcePosition, Vector3 position1, Vector3 position2) =>
        Vector3.DistanceSquared(position1, sourcePosition) < Vector3.DistanceSquared(position2, sourcePosition) ? position1 : position2;

    public static T GetClosestTransform<T>(Vector3 sourcePosition, T transform1, T transform2) where T : Component
    {
        var distance1 = Vector3.DistanceSquared(transform1.Transform.Position, sourcePosition);
        var distance2 = Vector3.DistanceSquared(transform2.Transform.Position, sourcePosition);
        return distance1 < distance2 ? transform1 : transform2;
    }

    public static IEnumerable<T> SortTargetsByDistance<T>(this IEnumerable<T> targets, Vector3 position) where T : Component =>
        targets.OrderBy(target => Vector3.DistanceSquared(target.Transform.Position, position));
}
