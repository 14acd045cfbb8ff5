using System.Numerics;
using Streethaul.Geometry.Skeleton;

namespace Streethaul.Geometry;

/// <summary>
/// Moves the outline of a clockwise polygon inwards; its holes grow. Also provides triangles for the strip between the old and the new
/// outline, and how far inside each point lies.
/// </summary>
public sealed class StraightSkeleton
{
    const float AreaTolerance = 0.01f;
    readonly Inset inset;
    int[] fullTriangles = [];

    public StraightSkeleton(FlatPolygon polygon, float amount)
    {
        polygon.calculateArea();
        inset = Usable(WavefrontInset.Calculate(polygon, amount), polygon)
            ?? Usable(ClippedInset.Calculate(polygon, amount), polygon)
            ?? Inset.OutlineOf(polygon);
        if (fullTriangles.Length == 0)
            fullTriangles = inset.Triangulate(true);
    }

    public Vector2[] points => inset.points;

    /// <summary>For each point, the distance from the outline: 0 on the outline, and the full amount on the inner ring.</summary>
    public float[] distances => inset.distances;

    /// <summary>The edges of the outline, followed by those of the inner ring.</summary>
    public (int start, int end)[] edges => inset.edges;
    public int originalEdgeCount => inset.originalEdgeCount;

    /// <summary>For each point of the outline, the indexes of the points to which its corner moved.</summary>
    public int[][] skeleton => inset.skeleton;

    /// <summary>Returns the candidate if its triangles cover the whole outline, otherwise null.</summary>
    Inset? Usable(Inset? candidate, FlatPolygon polygon)
    {
        if (candidate is null)
            return null;
        var triangles = candidate.Triangulate(true);
        var covered = TriangleArea.Of(candidate.points, triangles);
        if (MathF.Abs(covered - polygon.area) > polygon.area * AreaTolerance)
            return null;
        fullTriangles = triangles;
        return candidate;
    }

    /// <summary>Returns the inner outline. It may consist of several rings, where the polygon was narrow.</summary>
    public FlatPolygon finalize()
    {
        var numbers = new Dictionary<int, int>();
        var ring = new List<Vector2>();
        var count = edges.Length - originalEdgeCount;
        var edgeStart = new int[count];
        var edgeEnd = new int[count];
        for (var i = 0; i < count; i++)
        {
            var (start, end) = edges[originalEdgeCount + i];
            edgeStart[i] = Number(start);
            edgeEnd[i] = Number(end);
        }
        return new FlatPolygon([.. ring], edgeStart, edgeEnd);

        int Number(int point)
        {
            if (!numbers.TryAdd(point, ring.Count))
                return numbers[point];
            ring.Add(points[point]);
            return ring.Count - 1;
        }
    }

    /// <summary>The indexes of the points on the inner ring.</summary>
    public int[] getInnerPoints() =>
        [.. edges.Skip(originalEdgeCount).SelectMany(e => new[] { e.start, e.end }).Distinct()];

    public List<Vector3> getVertices3d(float height, float slope)
    {
        var vertices = new List<Vector3>(points.Length);
        for (var i = 0; i < points.Length; i++)
            vertices.Add(new Vector3(points[i].X, height + distances[i] * slope, points[i].Y));
        return vertices;
    }

    /// <summary>
    /// Returns triangles for the strip along the outline. If <paramref name="interior"/> is true, includes the area inside of it.
    /// </summary>
    public int[] triangulate(bool interior) => interior ? fullTriangles : inset.Triangulate(false);

    public int[] triangulateBorder() => triangulate(false);

    public int[] triangulateFull() => triangulate(true);
}
