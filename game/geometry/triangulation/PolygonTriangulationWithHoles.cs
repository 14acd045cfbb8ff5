using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Triangulates outlines with holes and inner edges. Outlines may run in either direction. Inner edges become sides of triangles. The
/// result is empty if edges cross each other or rings aren't closed.
/// </summary>
public static class PolygonTriangulationWithHoles
{
    public static int[] triangulate(Vector2[] points, int[] edgeStart, int[] edgeEnd) => triangulateFull(points, edgeStart, edgeEnd, null);

    public static int[] triangulateFull(Vector2[] points, int[] edgeStart, int[] edgeEnd, bool[]? innerEdges)
    {
        for (var i = 0; i < edgeStart.Length; i++)
            if (edgeStart[i] == edgeEnd[i] || (uint)edgeStart[i] >= points.Length || (uint)edgeEnd[i] >= points.Length)
                return [];
        return Workspace.Current.Run(points, edgeStart, edgeEnd, innerEdges);
    }

    /// <summary>The memory that one thread uses for all its triangulations.</summary>
    sealed class Workspace
    {
        [ThreadStatic] static Workspace? current;
        readonly TrapezoidMap map = new();
        readonly TrapezoidInterior interior = new();
        readonly TrapezoidTriangles triangles = new();
        int[] order = [];

        public static Workspace Current => current ??= new Workspace();

        public int[] Run(Vector2[] points, int[] edgeStart, int[] edgeEnd, bool[]? innerEdges)
        {
            if (!map.Build(points, edgeStart, edgeEnd, Shuffled(edgeStart.Length)))
                return [];
            interior.Mark(map.trapezoids, edgeStart.Length, innerEdges);
            return triangles.Emit(map, points);
        }

        /// <summary>
        /// Edges are added in random order, which keeps the search quick. The order depends only on the number of edges, so the same input
        /// always gives the same triangles.
        /// </summary>
        ReadOnlySpan<int> Shuffled(int count)
        {
            if (order.Length < count)
                order = new int[Math.Max(count, order.Length * 2)];
            for (var i = 0; i < count; i++)
                order[i] = i;
            var random = (uint)count * 2654435761 | 1;
            for (var i = 0; i < count; i++)
            {
                random ^= random << 13;
                random ^= random >> 17;
                random ^= random << 5;
                var other = (int)((ulong)random * (uint)count >> 32);
                (order[i], order[other]) = (order[other], order[i]);
            }
            return order.AsSpan(0, count);
        }
    }
}
