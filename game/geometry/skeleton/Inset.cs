using System.Numerics;

namespace Streethaul.Geometry.Skeleton;

/// <summary>
/// An outline, the outline after moving it inwards, and the links between the points of both. <see cref="StraightSkeleton"/> explains the
/// fields.
/// </summary>
sealed record Inset(Vector2[] points, float[] distances, (int start, int end)[] edges, int originalEdgeCount, int[][] skeleton)
{
    /// <summary>Only the outline itself, without an inner one.</summary>
    public static Inset OutlineOf(FlatPolygon polygon) => WithRings(polygon, [], 0);

    /// <summary>The outline and inner rings, without links between them.</summary>
    public static Inset WithRings(FlatPolygon polygon, List<Vector2[]> rings, float distance)
    {
        var outline = polygon.points.Length;
        var points = new List<Vector2>(polygon.points);
        var edges = new List<(int, int)>(polygon.edgeStart.Zip(polygon.edgeEnd));
        foreach (var ring in rings)
        {
            for (var i = 0; i < ring.Length; i++)
                edges.Add((points.Count + i, points.Count + (i + 1) % ring.Length));
            points.AddRange(ring);
        }
        var distances = new float[points.Count];
        distances.AsSpan(outline).Fill(distance);
        var links = new int[points.Count][];
        Array.Fill(links, []);
        return new Inset([.. points], distances, [.. edges], polygon.edgeStart.Length, links);
    }

    public int[] Triangulate(bool interior)
    {
        var count = edges.Length;
        foreach (var row in skeleton)
            count += row.Length;
        var starts = new List<int>(count);
        var ends = new List<int>(count);
        var inner = new List<bool>(count);
        for (var i = 0; i < edges.Length; i++)
            Add(edges[i].start, edges[i].end, interior && i >= originalEdgeCount);
        for (var from = 0; from < skeleton.Length; from++)
            foreach (var to in skeleton[from])
                if (IsNewLink(from, to))
                    Add(from, to, true);
        return PolygonTriangulationWithHoles.triangulateFull(points, [.. starts], [.. ends], [.. inner]);

        void Add(int from, int to, bool isInner)
        {
            starts.Add(from);
            ends.Add(to);
            inner.Add(isInner);
        }
    }

    /// <summary>
    /// False for a link from a point to itself, and for the second of two links in opposite directions. Both would prevent the
    /// triangulation.
    /// </summary>
    bool IsNewLink(int from, int to) => from != to && !(to < from && Array.IndexOf(skeleton[to], from) >= 0);
}
