namespace Streethaul.Sim.Vehicles;

public static class ObstacleLayoutHelper
{
    public static ObstacleLayout GetLayout(Vector3 position, Quaternion rotation, Vector3 extents, float targetOffset, bool calcLimits) =>
        new(position, rotation, extents, targetOffset, calcLimits);

    /// <summary>A box along the world's axes that encloses the rotated car. It is twice as high as the car.</summary>
    public static Bounds GetRotatedBound(Vector3 position, Quaternion rotation, Vector3 extents, float targetOffset)
    {
        var turned = new ObstacleLayout(position, rotation, extents, calcLimits: false).GetCurrentExtents();
        return new Bounds(position, new Vector3(turned.X + targetOffset, 2 * extents.Y, turned.Z + targetOffset) * 2);
    }

    /// <summary>Both layouts need their limits. Without the full calculation only the limits are compared.</summary>
    public static bool Intersects(in ObstacleLayout srcLayout, in ObstacleLayout dstLayout, bool fullCalc)
    {
        var a = srcLayout.Limits;
        var b = dstLayout.Limits;
        if (a.X > b.Y || a.Y < b.X || a.Z > b.W || a.W < b.Z)
            return false;
        if (!fullCalc)
            return true;

        var delta = dstLayout.GetPosition() - srcLayout.GetPosition();
        var axA = srcLayout.RightTopPoint - srcLayout.LeftTopPoint;
        var azA = srcLayout.LeftTopPoint - srcLayout.LeftBottomPoint;
        var axB = dstLayout.RightTopPoint - dstLayout.LeftTopPoint;
        var azB = dstLayout.LeftTopPoint - dstLayout.LeftBottomPoint;
        return !IsSeparated(axA, delta, axA, azA, axB, azB) && !IsSeparated(azA, delta, axA, azA, axB, azB)
            && !IsSeparated(axB, delta, axA, azA, axB, azB) && !IsSeparated(azB, delta, axA, azA, axB, azB);
    }

    /// <summary>
    /// Whether two rectangles, given by their edges and the offset between their centres, leave a gap between them along an axis. The axis
    /// can have any length.
    /// </summary>
    public static bool IsSeparated(Vector3 axis, Vector3 delta, Vector3 axA, Vector3 azA, Vector3 axB, Vector3 azB) =>
        Math.Abs(Vector3.Dot(axis, delta)) > 0.5f * (Math.Abs(Vector3.Dot(axA, axis)) + Math.Abs(Vector3.Dot(azA, axis))
            + Math.Abs(Vector3.Dot(axB, axis)) + Math.Abs(Vector3.Dot(azB, axis)));

    /// <summary>Smallest x, largest x, smallest z, largest z.</summary>
    public static Vector4 GetBoundEdges(Vector3 lb, Vector3 rb, Vector3 lt, Vector3 rt)
    {
        var least = Vector3.Min(Vector3.Min(lb, rb), Vector3.Min(lt, rt));
        var most = Vector3.Max(Vector3.Max(lb, rb), Vector3.Max(lt, rt));
        return new Vector4(least.X, most.X, least.Z, most.Z);
    }
}
