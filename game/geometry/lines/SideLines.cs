using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Computes the lines to the right and left of a line at a distance. Corners are mitred, up to a limit.</summary>
static class SideLines
{
    /// <summary>Right and left are as seen when moving along the points. Edge k runs from point k to point k + 1.</summary>
    public static void Build(IReadOnlyList<Vector3> points, ReadOnlySpan<Edge> edges, float offset, float maxMiterScale,
        out List<Vector3> rightPoints, out List<Vector3> leftPoints, out List<Edge> rightEdges, out List<Edge> leftEdges)
    {
        var last = points.Count - 1;
        rightPoints = new(points.Count);
        leftPoints = new(points.Count);
        rightEdges = new(last);
        leftEdges = new(last);
        for (var i = 0; i <= last; i++)
        {
            var direction = (points[Math.Min(i + 1, last)] - points[Math.Min(i, last - 1)]).Normalized();
            var sideOffset = offset;
            if (i > 0 && i < last)
            {
                var before = edges[i - 1].directionNormalized;
                // If the line turns back, the cosine should be 0, but may be slightly negative by rounding.
                sideOffset *= MathF.Min(1 / MathF.Abs(MathF.Cos(Angle(direction, before) / 2)), maxMiterScale);
                direction = (direction + before).Normalized();
            }
            var side = new Vector3(direction.Z, direction.Y, -direction.X) * sideOffset;
            rightPoints.Add(points[i] + side);
            leftPoints.Add(points[i] + new Vector3(-direction.Z, direction.Y, direction.X) * sideOffset);
            if (i == 0)
                continue;
            rightEdges.Add(new Edge(rightPoints[i - 1], rightPoints[i]));
            leftEdges.Add(new Edge(leftPoints[i - 1], leftPoints[i]));
        }
    }

    /// <summary>The angle in radians; 0 if one of the vectors is nearly zero.</summary>
    static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1));
    }

    /// <summary>Returns two perpendicular edges on one side of each edge, at a quarter and three quarters of its length.</summary>
    public static List<Edge> Perpendiculars(List<Edge> edges, bool toTheRight, float distance)
    {
        var result = new List<Edge>(edges.Count * 2);
        foreach (var edge in edges)
        {
            var across = (toTheRight ? edge.directionNormalized.RightOnGround() : edge.directionNormalized.LeftOnGround()) * distance;
            var first = (edge.start + edge.midPoint) / 2;
            var third = (edge.midPoint + edge.end) / 2;
            result.Add(new Edge(first, first + across));
            result.Add(new Edge(third, third + across));
        }
        return result;
    }
}
