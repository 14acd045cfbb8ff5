using System.Numerics;
using Streethaul.Geometry.Skeleton;

namespace Streethaul.Geometry;

/// <summary>
/// Insets a clockwise polygon (its holes grow) and keeps the band between the outline and the inset ring ready to be
/// triangulated, with the way every point has moved inwards.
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

    /// <summary>Per point how far inside the outline it lies: 0 on the outline, the full amount on the inset ring.</summary>
    public float[] distances => inset.distances;

    /// <summary>The outline's edges, then those of the inset ring.</summary>
    public (int start, int end)[] edges => inset.edges;
    public int originalEdgeCount => inset.originalEdgeCount;

    /// <summary>Per point the points that its corner moved to.</summary>
    public int[][] skeleton => inset.skeleton;

    /// <summary>An inset counts only when its triangles cover the outline.</summary>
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

    /// <summary>The inset outline, which may have fallen into several rings.</summary>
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

    /// <summary>The points of the inset ring.</summary>
    public int[] getInnerPoints() =>
        [.. edges.Skip(originalEdgeCount).SelectMany(e => new[] { e.start, e.end }).Distinct()];

    public List<Vector3> getVertices3d(float height, float slope)
    {
        var vertices = new List<Vector3>(points.Length);
        for (var i = 0; i < points.Length; i++)
            vertices.Add(new Vector3(points[i].X, height + distances[i] * slope, points[i].Y));
        return vertices;
    }

    /// <summary>With the area inside the inset ring, or only the band round it.</summary>
    public int[] triangulate(bool interior) => interior ? fullTriangles : inset.Triangulate(false);

    public int[] triangulateBorder() => triangulate(false);

    public int[] triangulateFull() => triangulate(true);
}
