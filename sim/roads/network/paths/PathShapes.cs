namespace Streethaul.Sim.Roads;

public static partial class PathHelper
{
    /// <summary>
    /// Calculates waypoints on the straight lines between the nodes. `wayPointsCountPerCurve` counts those of a single line, including both
    /// of its ends.
    /// </summary>
    public static List<Vector3> CreateStraightPath(ReadOnlySpan<Vector3> nodes, int wayPointsCountPerCurve)
    {
        List<Vector3> points = nodes.IsEmpty ? [] : [nodes[0]];
        for (var i = 0; i + 1 < nodes.Length; i++)
            for (var j = 1; j < wayPointsCountPerCurve; j++)
                points.Add(Vector3.Lerp(nodes[i], nodes[i + 1], j / (wayPointsCountPerCurve - 1f)));
        return points;
    }

    /// <summary>
    /// Calculates the waypoints of curves that share their ends. `wayPointsCountPerCurve` counts those of a single curve, including both of
    /// its ends. Control nodes that are too few for another curve become waypoints.
    /// </summary>
    public static List<Vector3> CreateCurvedPath(ReadOnlySpan<Vector3> nodes, int wayPointsCountPerCurve, PathCurveType curveType)
    {
        List<Vector3> points = [];
        var size = curveType == PathCurveType.BezierCube ? PathWaypoints.CUBE_BEZIER_TYPE : PathWaypoints.QUAD_BEZIER_TYPE;
        var next = 0;
        for (var first = 0; first + size <= nodes.Length; first += size - 1)
        {
            var curve = nodes.Slice(first, size);
            for (var i = first == 0 ? 0 : 1; i < wayPointsCountPerCurve; i++)
                points.Add(GetPoint(curve, i / (wayPointsCountPerCurve - 1f)));
            next = first + size;
        }
        points.AddRange(nodes[next..]);
        return points;
    }

    static Vector3 GetPoint(ReadOnlySpan<Vector3> curve, float t) => curve.Length == PathWaypoints.CUBE_BEZIER_TYPE
        ? Bezier.CalculateCubeBezierPoint(t, curve[0], curve[1], curve[2])
        : Bezier.CalculateQuadBezierPoint(t, curve[0], curve[1], curve[2], curve[3]);
}
