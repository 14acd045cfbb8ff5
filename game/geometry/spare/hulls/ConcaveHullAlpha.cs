using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>Finds an outline around points: it triangulates them and keeps the short edges at the border.</summary>
public static class ConcaveHullAlpha
{
    /// <summary>An edge without direction: it equals the edge from B to A.</summary>
    public sealed record Edge(Vector2 A, Vector2 B)
    {
        public float Length => Vector2.Distance(A, B);
        public bool Equals(Edge? other) => other is not null && ((A == other.A && B == other.B) || (A == other.B && B == other.A));
        public override int GetHashCode() => A.GetHashCode() ^ B.GetHashCode();
    }

    public sealed record Triangle(Vector2 A, Vector2 B, Vector2 C)
    {
        public List<Edge> GetEdges() => [new(A, B), new(B, C), new(C, A)];
    }

    /// <summary>
    /// Returns a closed ring. If an edge of the border isn't shorter than <paramref name="alpha"/>, returns only a part of the ring.
    /// </summary>
    public static List<Vector2> ComputeConcaveHull(List<Vector2>? points, float alpha)
    {
        if (points is not { Count: >= 3 })
            throw new ArgumentException("At least 3 points are required to compute a concave hull.");
        var edgeCounts = new Dictionary<Edge, int>();
        foreach (var edge in DelaunayTriangulation(points).SelectMany(triangle => triangle.GetEdges()))
            edgeCounts[edge] = edgeCounts.GetValueOrDefault(edge) + 1;
        return OrderBoundaryEdges(
            [.. edgeCounts.Keys.Where(edge => edgeCounts[edge] == 1 && (edge.Length < alpha || IsCriticalEdge(edge, edgeCounts)))]);
    }

    /// <summary>
    /// Moves the points onto a paraboloid and computes the convex hull in space: its lower faces are the triangles. An additional point
    /// high above the middle is needed for points on a circle, which would all lie in one plane. Its faces look upwards and are removed.
    /// </summary>
    public static List<Triangle> DelaunayTriangulation(List<Vector2> points)
    {
        const double tip = 100;
        var middle = points.Aggregate(Vector2.Zero, (sum, p) => sum + p) / points.Count;
        var radius = (double)points.Max(p => Vector2.Distance(p, middle));
        var places = new Dictionary<MyVertex, Vector2> { [new MyVertex(0, 0, tip)] = middle };
        foreach (var point in points)
        {
            var (x, y) = (((double)point.X - middle.X) / radius, ((double)point.Y - middle.Y) / radius);
            places.Add(new MyVertex(x, y, x * x + y * y), point);
        }
        return [.. (ConvexHull.Create([.. places.Keys])?.Faces ?? [])
            .Select(face => new Triangle(places[face.Vertices[0]], places[face.Vertices[1]], places[face.Vertices[2]]))
            .Where(t => GeneralGeometry.cross(t.B - t.A, t.C - t.A) < 0)];
    }

    /// <summary>
    /// Connects the edges to a line, beginning with the first one, and stops at a gap. Removes the used edges from the list.
    /// </summary>
    public static List<Vector2> OrderBoundaryEdges(List<Edge> edges)
    {
        var ring = new List<Vector2>();
        for (var next = edges.Count > 0 ? 0 : -1; next != -1; next = edges.FindIndex(edge => edge.A == ring[^1] || edge.B == ring[^1]))
        {
            var edge = edges[next];
            if (ring.Count == 0)
                ring.Add(edge.A);
            ring.Add(edge.A == ring[^1] ? edge.B : edge.A);
            edges.RemoveAt(next);
        }
        return ring;
    }

    /// <summary>True if the border has only three edges. They are kept even if they are long.</summary>
    public static bool IsCriticalEdge(Edge edge, Dictionary<Edge, int> edgeCounts) => edgeCounts.Values.Count(count => count == 1) < 4;
}
