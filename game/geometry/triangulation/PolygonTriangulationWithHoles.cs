using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Triangulates any figure of outlines, holes and inner edges. Outlines may turn either way; inner edges come out as
/// sides of triangles. An empty result means that the edges cross or contradict each other.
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

    /// <summary>What one thread needs again and again.</summary>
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

        /// <summary>Any random order keeps the search short. It depends on the number of edges alone, so results repeat.</summary>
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
