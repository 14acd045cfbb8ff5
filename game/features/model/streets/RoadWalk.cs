using System.Numerics;

namespace Streethaul.Features;

/// <summary>Steps along the side lines of a road.</summary>
static class RoadWalk
{
    /// <summary>The point a distance away from a fraction of an edge, and the edge it lies on; -1 beyond the ends.</summary>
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
    /// Across the road from a point on one side: where a straight line meets the other side, or the same share of that edge.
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

    /// <summary>Cuts a row of points at a distance from its first one.</summary>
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
