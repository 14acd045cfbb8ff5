namespace Streethaul.Sim;

public static class Math3d
{
    /// <summary>Returns 0 for a point beside the segment, 1 for one before its start, 2 for one beyond its end.</summary>
    public static int PointOnWhichSideOfLineSegment(Vector3 linePoint1, Vector3 linePoint2, Vector3 point)
    {
        var line = linePoint2 - linePoint1;
        var toPoint = point - linePoint1;
        if (Vector3.Dot(line, toPoint) <= 0)
            return 1;
        return toPoint.Length() > line.Length() ? 2 : 0;
    }

    /// <summary>The point of the segment that is nearest to <paramref name="point"/>.</summary>
    public static Vector3 ProjectPointOnLineSegment(Vector3 linePoint1, Vector3 linePoint2, Vector3 point)
    {
        var projection = VectorExtensions.NearestPointOnLine(linePoint1, linePoint2 - linePoint1, point);
        return PointOnWhichSideOfLineSegment(linePoint1, linePoint2, projection) switch
        {
            1 => linePoint1,
            2 => linePoint2,
            _ => projection,
        };
    }
}
