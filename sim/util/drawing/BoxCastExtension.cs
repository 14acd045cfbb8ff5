namespace Streethaul.Sim;

/// <summary>
/// Draws rotated boxes, and the volume through which a box cast moves. They are visible for `duration` seconds, or for one frame if that is
/// 0.
/// </summary>
public static class BoxCastExtension
{
    /// <summary>The corners of a box with half extents of 1.</summary>
    static readonly Vector3[] corners =
    [
        new(-1, -1, -1), new(1, -1, -1), new(-1, 1, -1), new(1, 1, -1),
        new(-1, -1, 1), new(1, -1, 1), new(-1, 1, 1), new(1, 1, 1),
    ];

    /// <summary>The middle of a cast box where it has hit something.</summary>
    public static Vector3 CastCenterOnCollision(Vector3 origin, Vector3 direction, float hitDistance) =>
        origin + direction.Normalized() * hitDistance;

    public static Vector3 RotatePointAroundPivot(Vector3 point, Vector3 pivot, Quaternion rotation) =>
        pivot + Vector3.Transform(point - pivot, rotation);

    public static void DrawBox(Vector3 origin, Vector3 halfExtents, Quaternion orientation, Color color, float duration = 0)
    {
        foreach (var corner in corners)
        {
            for (var axis = 0; axis < 3; axis++)
            {
                if (corner[axis] > 0)
                    continue;
                var next = corner;
                next[axis] = 1;
                DebugDraw.Line(At(corner), At(next), color, duration);
            }
        }

        Vector3 At(Vector3 corner) => origin + Vector3.Transform(corner * halfExtents, orientation);
    }

    /// <summary>Draws the box at its start and its end, and lines between their corners.</summary>
    public static void DrawBoxCastBox(
        Vector3 origin,
        Vector3 halfExtents,
        Quaternion orientation,
        Vector3 direction,
        float distance,
        Color color,
        float duration = 0)
    {
        var offset = direction.Normalized() * distance;
        foreach (var corner in corners)
        {
            var start = origin + Vector3.Transform(corner * halfExtents, orientation);
            DebugDraw.Line(start, start + offset, color, duration);
        }
        DrawBox(origin, halfExtents, orientation, color, duration);
        DrawBox(origin + offset, halfExtents, orientation, color, duration);
    }
}
