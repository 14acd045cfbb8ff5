namespace Streethaul.Sim.Roads;

public static partial class PathAttachHelper
{
    const float CastHeight = 3; // metres above and below the point

    /// <summary>Finds the ground at a point.</summary>
    public static bool CastPoint(PhysicsWorld physics, Vector3 sourcePoint, out RayHit hit, int layerMask) =>
        physics.Raycast(sourcePoint + Vector3.UnitY * CastHeight, -Vector3.UnitY, 2 * CastHeight, out hit, layerMask);

    /// <summary>
    /// Checks the ground below a straight line every <paramref name="castOffset"/> metres. Returns the points at which the slope changes by
    /// more than <paramref name="angleThreshold"/> degrees, without the line's ends.
    /// </summary>
    public static List<Vector3> GetPointsAlongSurface(
        PhysicsWorld physics,
        Vector3 srcPoint,
        Vector3 dstPoint,
        int layerMask,
        float castOffset,
        float angleThreshold,
        float surfaceOffset)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(castOffset);
        List<Vector3> points = [];
        var length = Vector3.Distance(srcPoint, dstPoint);
        var count = (int)(length / castOffset) - 1;
        var slope = CastPoint(physics, srcPoint, out var start, layerMask) ? start.Normal : Vector3.UnitY;
        for (var i = 1; i <= count; i++)
        {
            var point = Vector3.Lerp(srcPoint, dstPoint, Math.Clamp(i * castOffset / length, 0, 1));
            if (!CastPoint(physics, point, out var hit, layerMask) || Angles.Between(slope, hit.Normal) <= angleThreshold)
                continue;
            points.Add(hit.Point + hit.Normal * surfaceOffset);
            slope = hit.Normal;
        }
        return points;
    }

    /// <summary>Places a path on the ground. Its ends stay attached to their nodes or paths.</summary>
    public static void SnapToSurface(Path path, int layerMask, float surfaceOffset, SceneObject? customSnapObject = null)
    {
        var count = path.HasConnection ? path.Nodes.Count - 1 : path.Nodes.Count;
        for (var i = 1; i < count; i++)
            SnapUtils.SnapToSurface(path.Nodes[i], layerMask, surfaceOffset, customSnapObject: customSnapObject);
        path.Nodes[0].LocalPosition = path.Nodes[0].LocalPosition with { Y = 0 };
        if (path.HasConnection)
        {
            var end = path.Nodes[^1];
            end.Position = path.PathConnectionType == PathConnectionType.PathPoint
                ? PathHelper.GetAttachPoint(path.ConnectedPath!, end.Position)
                : end.Position with { Y = path.ConnectedTrafficNode!.Transform.Position.Y };
        }
        path.CreatePath();
    }
}
