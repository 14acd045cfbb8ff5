using System.Numerics;

namespace Streethaul.Features;

/// <summary>Finds points along and across a road, and splits its line.</summary>
static class RoadWalk
{
    /// <summary>
    /// Starts at a fraction of an edge, and goes a distance along the side line. Returns the point and the index of its edge. The index is
    /// -1 if the line ends before that.
    /// </summary>
    public static (Vector3 Point, int Index) From(int index, float fraction, float distance, List<Edge> edges, bool forward)
    {
        if (index < 0 || index >= edges.Count)
            return (Vector3.Zero, -1);
        var length = edges[index].magnitude;
        var ahead = forward ? length - length * fraction : length * fraction;
        if (distance < ahead)
            return (edges[index].GetPointOnEdgePercentage(fraction + (forward ? distance : -distance) / length), index);
        var rest = distance - ahead;
        var step = forward ? 1 : -1;
        for (var i = index + step; i >= 0 && i < edges.Count && rest > 0; i += step)
        {
            var edge = edges[i];
            if (rest < edge.magnitude)
                return (edge.GetPointOnEdgePercentage(forward ? rest / edge.magnitude : 1 - rest / edge.magnitude), i);
            rest -= edge.magnitude;
        }
        return (Vector3.Zero, -1);
    }

    /// <summary>
    /// The point on the other side of the road that lies opposite. If a line straight across doesn't reach the other side, it is the point
    /// at the same fraction of the edge with the same index.
    /// </summary>
    public static Vector3 Mirror(Vector3 point, in Edge own, Vector3 across, List<Edge> otherSide, int index, float roadWidth)
    {
        var probe = new Edge(point, point + across * (1.2f * roadWidth));
        var (crosses, crossing, _) = FirstCrossing(probe, otherSide);
        return crosses ? crossing : otherSide[index].GetPointOnEdgePercentage(Vector3.Distance(point, own.start) / own.magnitude);
    }

    public static (bool Crosses, Vector3 Point, int Index) FirstCrossing(in Edge edge, IReadOnlyList<Edge> others)
    {
        for (var i = 0; i < others.Count; i++)
            if (PolygonExtensions.DoEdgesIntersect(edge, others[i], out var crossing))
                return (true, crossing, i);
        return (false, Vector3.Zero, -1);
    }

    /// <summary>Splits a line of points at a distance from its first point.</summary>
    public static (List<Vector3> Before, List<Vector3> After) Split(
        ReadOnlySpan<Vector3> points,
        float at,
        float total,
        bool includeSplitPoint)
    {
        var before = new List<Vector3>();
        var after = new List<Vector3>();
        var walked = 0f;
        for (var i = 0; i < points.Length - 1; i++)
        {
            (at > walked ? before : after).Add(points[i]);
            var length = Vector3.Distance(points[i], points[i + 1]);
            walked += length;
            if (at < walked && includeSplitPoint && after.Count == 0)
                before.Add(Vector3.Lerp(points[i], points[i + 1], Math.Clamp((at - (walked - length)) / length, 0, 1)));
        }
        (at < total ? after : before).Add(points[^1]);
        return (before, after);
    }
}
