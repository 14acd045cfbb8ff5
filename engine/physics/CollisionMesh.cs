/*
 * Turns loose triangles into a binary tree of boxes held in two flat arrays. Build places the
 * corners, drops triangles without a normal and hands the rest to the constructor. There Split
 * halves a list of indices again and again, and the triangles are then copied in that order, so
 * that a leaf is one unbroken run in Triangles. A search starts at node 0 and goes from an inner
 * node to First and First + 1.
 */
using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// The triangles of ground or walls that don't move, sorted into a tree of boxes so that collisions are found quickly. It can be built on
/// any thread, never changes afterwards, and may be shared by several colliders.
/// </summary>
public sealed class CollisionMesh
{
    /// <summary>
    /// A larger range is halved, so 10 triangles become 5 and 5, and then leaves of 2, 3, 2 and 3.
    /// </summary>
    const int TrianglesPerLeaf = 4;

    internal struct Node
    {
        public Vector3 Min, Max;

        /// <summary>The index of the first of two child nodes, or of a leaf's first triangle.</summary>
        public int First;

        /// <summary>The number of triangles of a leaf; 0 for an inner node.</summary>
        public int Count;
    }

    internal readonly Node[] Nodes;
    internal readonly MeshTriangle[] Triangles;
    /// <summary>
    /// The next free place in Nodes while the tree is built. The root takes place 0.
    /// </summary>
    int nodeCount = 1;

    CollisionMesh(MeshTriangle[] source)
    {
        var order = new int[source.Length];
        var keys = new float[source.Length];
        for (var i = 0; i < order.Length; i++)
            order[i] = i;
        // A binary tree with n leaves has 2n - 1 nodes, so 2n places are enough. Without triangles
        // one is still needed, because Split writes the root first.
        Nodes = new Node[Math.Max(1, 2 * source.Length)];
        Triangles = new MeshTriangle[source.Length];
        Split(0, 0, source.Length, source, order, keys);
        for (var i = 0; i < order.Length; i++)
            Triangles[i] = source[order[i]];
    }

    public int TriangleCount => Triangles.Length;

    internal Bounds Bounds => Triangles.Length == 0 ? default : Bounds.FromMinMax(Nodes[0].Min, Nodes[0].Max);

    public static CollisionMesh Build(Mesh mesh) => Build(mesh.Positions, mesh.Triangles, Matrix4x4.Identity);

    public static CollisionMesh Build(ReadOnlySpan<Vector3> positions, ReadOnlySpan<int> triangles) =>
        Build(positions, triangles, Matrix4x4.Identity);

    public static CollisionMesh Build(ReadOnlySpan<Vector3> positions, ReadOnlySpan<int> triangles, in Matrix4x4 placement)
    {
        var made = new MeshTriangle[triangles.Length / 3];
        var count = 0;
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            var a = Vector3.Transform(positions[triangles[i]], placement);
            var b = Vector3.Transform(positions[triangles[i + 1]], placement);
            var c = Vector3.Transform(positions[triangles[i + 2]], placement);
            var normal = Vector3.Cross(b - a, c - a).Normalized();
            if (normal != Vector3.Zero)
                made[count++] = new MeshTriangle(a, b, c, normal);
        }
        return new CollisionMesh(count == made.Length ? made : made[..count]);
    }

    void Split(int node, int start, int count, MeshTriangle[] source, int[] order, float[] keys)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        var (lowest, highest) = (min, max);
        for (var i = start; i < start + count; i++)
        {
            ref var t = ref source[order[i]];
            min = Vector3.Min(min, Vector3.Min(t.A, Vector3.Min(t.B, t.C)));
            max = Vector3.Max(max, Vector3.Max(t.A, Vector3.Max(t.B, t.C)));
            (lowest, highest) = (Vector3.Min(lowest, t.Center), Vector3.Max(highest, t.Center));
        }
        Nodes[node] = new Node { Min = min, Max = max, First = start, Count = count };
        if (count <= TrianglesPerLeaf)
            return;

        SortAlongLongestSide(highest - lowest, start, count, source, order, keys);
        // Both children are reserved before the recursion takes more places. This keeps them side
        // by side, so storing the left index is enough.
        var left = nodeCount;
        // Halving by number, not by position, comes to an end even if all centres coincide.
        var half = count / 2;
        nodeCount += 2;
        Nodes[node].First = left;
        Nodes[node].Count = 0;
        Split(left, start, half, source, order, keys);
        Split(left + 1, start + half, count - half, source, order, keys);
    }

    static void SortAlongLongestSide(Vector3 side, int start, int count, MeshTriangle[] source, int[] order, float[] keys)
    {
        var axis = side.X >= side.Y && side.X >= side.Z ? 0 : side.Y >= side.Z ? 1 : 2;
        for (var i = start; i < start + count; i++)
            keys[i] = source[order[i]].Center[axis];
        // Sorts only this node's range and moves the indices along with their keys.
        Array.Sort(keys, order, start, count);
    }
}
