using System.Numerics;

namespace Streethaul.Features;

/// <summary>Finds the positions for the name on a road: one in the middle, one near each end, or all three on a long road.</summary>
static class RoadLabels
{
    const float Gap = Road.maxRoadNameGap;

    /// <summary>
    /// Returns position, rotation about the vertical axis in degrees (0 is east), and length of the segment on which the name lies.
    /// </summary>
    public static List<(Vector3, float, float)> Place(Line road)
    {
        var (segment, point) = road.GetSegmentAtLinePercentage(0.5f);
        var middle = (point, Yaw(segment.directionNormalized), segment.magnitude);
        var count = road.distance > 4 * Gap ? 3 : road.distance > 3 * Gap ? 2 : 1;
        if (road.isMultiLineString || count == 1)
            return [middle];
        var first = LabelOn(FirstLongEdge(road.edges));
        var last = LabelOn(LastLongEdge(road.edges));
        if (count == 2)
            return Vector3.Distance(first.Point, last.Point) > 1.2f * Gap ? [first, last] : [middle];
        var labels = new List<(Vector3, float, float)>(3);
        if (Vector3.Distance(first.Point, point) > 1.5f * Gap)
            labels.Add(first);
        if (Vector3.Distance(last.Point, point) > 1.5f * Gap)
            labels.Add(last);
        labels.Add(middle);
        return labels;
    }

    static (Vector3 Point, float Yaw, float Length) LabelOn(Edge edge) => (edge.midPoint, Yaw(edge.directionNormalized), edge.magnitude);

    static Edge FirstLongEdge(Edge[] edges)
    {
        foreach (var edge in edges)
            if (edge.magnitude > Gap)
                return edge;
        return edges[0];
    }

    static Edge LastLongEdge(Edge[] edges)
    {
        for (var i = edges.Length - 1; i >= 0; i--)
            if (edges[i].magnitude > Gap)
                return edges[i];
        return edges[^1];
    }

    /// <summary>The rotation about the vertical axis in degrees; 0 is east.</summary>
    public static float Yaw(Vector3 direction)
    {
        var degrees = Rotations.Degrees(MathF.Atan2(-direction.Z, direction.X));
        return degrees < 0 ? degrees + 360 : degrees;
    }
}
