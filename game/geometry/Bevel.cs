using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Cuts off the corners of a polygon. Each cut is a straight edge of the requested length, or shorter if the edges beside it are short.
/// </summary>
public sealed class Bevel
{
    public readonly FlatPolygon polygon;

    /// <summary>For each point, the distance from the corner to both ends of its cut. At 0 the corner isn't cut.</summary>
    public readonly float[] pointRetractions;

    public Bevel(FlatPolygon polygon, float[] bevelLengths)
    {
        this.polygon = polygon;
        polygon.calculatePointPointers();
        polygon.calculateEdgeDirections();
        polygon.calculateEdgePointers();
        pointRetractions = new float[polygon.points.Length];
        for (var i = 0; i < pointRetractions.Length; i++)
            pointRetractions[i] = FullRetraction(i, bevelLengths[i]);
        ShareShortEdges([.. pointRetractions]);
        // A cut that became shorter than a twentieth of the requested length isn't worth its two points.
        for (var i = 0; i < pointRetractions.Length; i++)
            if (Vector2.DistanceSquared(getPointBefore(i), getPointAfter(i)) < bevelLengths[i] * bevelLengths[i] / 400)
                pointRetractions[i] = 0;
    }

    /// <summary>The cut is the base of an isosceles triangle: length = 2 · retraction · sin(angle / 2).</summary>
    float FullRetraction(int point, float length)
    {
        var cosine = -Vector2.Dot(polygon.edgeDirections[polygon.prevEdge[point]], polygon.edgeDirections[polygon.nextEdge[point]]);
        return 1 - cosine > float.Epsilon ? length / MathF.Sqrt(2 - 2 * cosine) : 0;
    }

    /// <summary>
    /// Shortens the two cuts of an edge, by the same factor, if they would take more than two thirds of its length. The more they would
    /// take, the less they get: at least a third of the edge remains.
    /// </summary>
    void ShareShortEdges(float[] full)
    {
        for (var edge = 0; edge < polygon.edgeStart.Length; edge++)
        {
            var start = polygon.edgeStart[edge];
            var end = polygon.edgeEnd[edge];
            var wanted = full[start] + full[end];
            var available = MathF.Max(0, polygon.lengths[edge] - wanted / 2);
            if (wanted <= available)
                continue;
            pointRetractions[start] = MathF.Min(pointRetractions[start], full[start] * available / wanted);
            pointRetractions[end] = MathF.Min(pointRetractions[end], full[end] * available / wanted);
        }
    }

    public Vector2 getPointBefore(int index) =>
        polygon.points[index] - polygon.edgeDirections[polygon.prevEdge[index]] * pointRetractions[index];

    public Vector2 getPointAfter(int index) =>
        polygon.points[index] + polygon.edgeDirections[polygon.nextEdge[index]] * pointRetractions[index];

    /// <summary>Returns the polygon with its corners cut.</summary>
    public FlatPolygon finalize()
    {
        var cuts = pointRetractions.Count(r => r >= float.Epsilon);
        var points = new Vector2[pointRetractions.Length + cuts];
        var edgeStart = new int[polygon.edgeStart.Length + cuts];
        var edgeEnd = new int[polygon.edgeStart.Length + cuts];
        var before = new int[pointRetractions.Length];
        var after = new int[pointRetractions.Length];
        var point = 0;
        var edge = 0;
        for (var i = 0; i < pointRetractions.Length; i++)
        {
            before[i] = after[i] = point;
            if (pointRetractions[i] < float.Epsilon)
            {
                points[point++] = polygon.points[i];
                continue;
            }
            points[point++] = getPointBefore(i);
            after[i] = point;
            points[point++] = getPointAfter(i);
            edgeStart[edge] = before[i];
            edgeEnd[edge++] = after[i];
        }
        for (var i = 0; i < polygon.edgeStart.Length; i++)
        {
            edgeStart[edge] = after[polygon.edgeStart[i]];
            edgeEnd[edge++] = before[polygon.edgeEnd[i]];
        }
        return new FlatPolygon(points, edgeStart, edgeEnd, Array.ConvertAll(polygon.componentStart, start => after[start]));
    }
}
