namespace Streethaul.Sim;

/// <summary>Draws turned boxes, and what one sweeps over when it is cast.</summary>
public static class BoxCastExtension
{
    /// <summary>On which side of the middle they lie along each axis of the box.</summary>
    static readonly Vector3[] corners =
    [
        new(-1, -1, -1), new(1, -1, -1), new(-1, 1, -1), new(1, 1, -1),
        new(-1, -1, 1), new(1, -1, 1), new(-1, 1, 1), new(1, 1, 1),
    ];

    public static void DrawBox(Vector3 origin, Vector3 halfExtents, Quaternion orientation, Color color)
    {
        foreach (Vector3 corner in corners)
        {
            for (int axis = 0; axis < 3; axis++)
            {
                if (corner[axis] > 0)
                    continue;
                Vector3 next = corner;
                next[axis] = 1;
                DebugDraw.Line(At(corner), At(next), color);
            }
        }

        Vector3 At(Vector3 corner) => origin + Vector3.Transform(corner * halfExtents, orientation);
    }

    /// <summary>The box where it starts and where it ends, and the ways of its corners.</summary>
    public static void DrawBoxCastBox(
        Vector3 origin,
        Vector3 halfExtents,
        Quaternion orientation,
        Vector3 direction,
        float distance,
        Color color)
    {
        Vector3 way = direction.Normalized() * distance;
        foreach (Vector3 corner in corners)
        {
            Vector3 start = origin + Vector3.Transform(corner * halfExtents, orientation);
            DebugDraw.Line(start, start + way, color);
        }
        DrawBox(origin, halfExtents, orientation, color);
        DrawBox(origin + way, halfExtents, orientation, color);
    }
}
