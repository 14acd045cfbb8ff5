using System.Numerics;

namespace Streethaul.Features;

/// <summary>Finds where two lines cross or meet.</summary>
static class MapLineCrossings
{
    const float MeetingEndsSquared = 0.1f;

    /// <summary>Adds all crossings to the list. A line that ends less than 4 m before the other one also counts as crossing it.</summary>
    public static void Collect(Line line, Line other, List<Line.LineIntersection> crossings)
    {
        if (!CanMeet(line.MeshBounds, other.MeshBounds))
            return;
        CollectShared(line, other, crossings);
        for (var i = 0; i < line.edges.Length; i++)
        {
            var edge = line.GetEdgeWithEndBuffer(i);
            for (var j = 0; j < other.edges.Length; j++)
                if (PolygonExtensions.DoEdgesIntersect(edge, other.GetEdgeWithEndBuffer(j), out var point))
                    crossings.Add(new Line.LineIntersection(point, i, j));
        }
    }

    /// <summary>
    /// Streets of the map meet at common points. Far from the scene's origin, rounding errors may let their edges miss each other there,
    /// so these points are compared directly.
    /// </summary>
    static void CollectShared(Line line, Line other, List<Line.LineIntersection> crossings)
    {
        for (var i = 1; i < line.edges.Length; i++)
            for (var j = 0; j < other.featureWorldPoints.Length; j++)
                if (line.featureWorldPoints[i] == other.featureWorldPoints[j])
                    crossings.Add(new Line.LineIntersection(line.featureWorldPoints[i], i, Math.Min(j, other.edges.Length - 1)));
    }

    // PERF: most neighbours in a NeighborSnapshot only share a cell of its grid, and are far apart. This avoids comparing their edges.
    static bool CanMeet(Bounds a, Bounds b)
    {
        var maxDistance = a.Extents + b.Extents + new Vector3(2 * Line.EndBuffer + 1);
        return MathF.Abs(a.Center.X - b.Center.X) <= maxDistance.X && MathF.Abs(a.Center.Z - b.Center.Z) <= maxDistance.Z;
    }

    /// <summary>Returns the first crossing. Lines that meet at their ends don't cross.</summary>
    public static (bool Crosses, Vector3 Point, int Index, int OtherIndex) First(Line line, Line other)
    {
        if (EndsTouch(line, other, MeetingEndsSquared).Touch)
            return (false, Vector3.Zero, -1, -1);
        for (var i = 0; i < line.edges.Length; i++)
        {
            var edge = line.edges[i];
            if (PolygonExtensions.DoEdgesIntersect(edge, other.bufferedStartEdge, out var point))
                return (true, point, i, 0);
            if (PolygonExtensions.DoEdgesIntersect(edge, other.bufferedEndEdge, out point))
                return (true, point, i, other.edges.Length - 1);
            for (var j = 0; j < other.edges.Length; j++)
                if (PolygonExtensions.DoEdgesIntersect(edge, other.edges[j], out point))
                    return (true, point, i, j);
        }
        return (false, Vector3.Zero, -1, -1);
    }

    public static (bool Touch, Vector3 Point, RoadJunctionConnection Own, RoadJunctionConnection Others) EndsTouch(
        Line line,
        Line other,
        float squaredDistance)
    {
        const RoadJunctionConnection start = RoadJunctionConnection.Start,
            end = RoadJunctionConnection.End,
            bad = RoadJunctionConnection.Bad;
        if (line.startPoint.IsCloseToSqrMagnitude(other.startPoint, squaredDistance))
            return (true, line.startPoint, start, start);
        if (line.endPoint.IsCloseToSqrMagnitude(other.startPoint, squaredDistance))
            return (true, line.endPoint, end, start);
        if (line.startPoint.IsCloseToSqrMagnitude(other.endPoint, squaredDistance))
            return (true, line.startPoint, start, end);
        if (line.endPoint.IsCloseToSqrMagnitude(other.endPoint, squaredDistance))
            return (true, line.endPoint, end, end);
        return (false, Vector3.Zero, bad, bad);
    }
}
