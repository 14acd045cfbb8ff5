using System.Numerics;

namespace Streethaul.Features;

/// <summary>A place on a road where its name is written.</summary>
/// <param name="Yaw">The rotation about the vertical axis in degrees; 0 is east.</param>
/// <param name="SegmentLength">The length in metres of the road's segment on which the name lies.</param>
public readonly record struct RoadLabel(Vector3 Position, float Yaw, float SegmentLength);

/// <summary>Finds the positions for the name on a road: one in the middle, one near each end, or all three on a long road.</summary>
static class RoadLabels
{
    const float Gap = Road.maxRoadNameGap;

    public static List<RoadLabel> Place(Line road)
    {
        var (segment, point) = road.GetSegmentAtLinePercentage(0.5f);
        var middle = LabelOn(segment) with { Position = point };
        var count = road.distance > 4 * Gap ? 3 : road.distance > 3 * Gap ? 2 : 1;
        if (road.isMultiLineString || count == 1)
            return [middle];
        var first = LabelOn(FirstLongEdge(road.edges));
        var last = LabelOn(LastLongEdge(road.edges));
        if (count == 2)
            return Vector3.Distance(first.Position, last.Position) > 1.2f * Gap ? [first, last] : [middle];
        var labels = new List<RoadLabel>(3);
        if (Vector3.Distance(first.Position, point) > 1.5f * Gap)
            labels.Add(first);
        if (Vector3.Distance(last.Position, point) > 1.5f * Gap)
            labels.Add(last);
        labels.Add(middle);
        return labels;
    }

    static RoadLabel LabelOn(Edge edge) => new(edge.midPoint, Yaw(edge.directionNormalized), edge.magnitude);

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
