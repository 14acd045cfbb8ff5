using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// Finds the point at which a ray hits a mesh, in the mesh's second texture coordinates. The triangles are stored in a tree of boxes,
/// so that hundreds of rays can be checked quickly.
/// </summary>
public sealed class SprayedMesh
{
    const int MaxInLeaf = 8;

    readonly record struct Node(Bounds Box, int First, int Count, int Right);

    readonly Transform transform;
    readonly Mesh mesh;
    readonly int[] order;
    readonly List<Node> nodes = [];

    public SprayedMesh(Transform transform, Mesh mesh)
    {
        this.transform = transform;
        this.mesh = mesh;
        order = [.. Enumerable.Range(0, mesh.Triangles.Length / 3)];
        if (order.Length > 0)
            Split(0, order.Length);
    }

    Vector3 Corner(int triangle, int i) => mesh.Positions[mesh.Triangles[triangle * 3 + i]];

    int Split(int first, int count)
    {
        var box = BoxOf(order.AsSpan(first, count));
        var index = nodes.Count;
        nodes.Add(new Node(box, first, count, 0));
        if (count <= MaxInLeaf)
            return index;
        var size = box.Max - box.Min;
        var axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        order.AsSpan(first, count).Sort((a, b) => Corner(a, 0)[axis].CompareTo(Corner(b, 0)[axis]));
        Split(first, count / 2);
        var right = Split(first + count / 2, count - count / 2);
        nodes[index] = new Node(box, first, 0, right);
        return index;
    }

    Bounds BoxOf(ReadOnlySpan<int> triangles)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var triangle in triangles)
            for (var i = 0; i < 3; i++)
                (min, max) = (Vector3.Min(min, Corner(triangle, i)), Vector3.Max(max, Corner(triangle, i)));
        return Bounds.FromMinMax(min, max);
    }

    public bool Hit(Ray ray, float distance, out Vector2 place)
    {
        place = default;
        if (nodes.Count == 0 || mesh.Uvs[1] is not { } uvs)
            return false;
        var from = transform.ToLocal(ray.Origin);
        var along = transform.ToLocal(ray.Origin + ray.Direction * distance) - from;
        var nearest = 1f;
        var found = -1;
        var weights = Vector2.Zero;
        Visit(0, from, along, ref nearest, ref found, ref weights);
        if (found < 0)
            return false;
        var a = mesh.Triangles[found * 3];
        var b = mesh.Triangles[found * 3 + 1];
        var c = mesh.Triangles[found * 3 + 2];
        place = uvs[a] * (1 - weights.X - weights.Y) + uvs[b] * weights.X + uvs[c] * weights.Y;
        return true;
    }

    void Visit(int index, Vector3 from, Vector3 along, ref float nearest, ref int found, ref Vector2 weights)
    {
        var node = nodes[index];
        if (node.Box.DistanceAlong(from, along) > nearest)
            return;
        if (node.Count == 0)
        {
            Visit(index + 1, from, along, ref nearest, ref found, ref weights);
            Visit(node.Right, from, along, ref nearest, ref found, ref weights);
            return;
        }
        for (var i = node.First; i < node.First + node.Count; i++)
            if (HitsTriangle(order[i], from, along, ref nearest, ref weights))
                found = order[i];
    }

    bool HitsTriangle(int triangle, Vector3 from, Vector3 along, ref float nearest, ref Vector2 weights)
    {
        var corner = Corner(triangle, 0);
        var side1 = Corner(triangle, 1) - corner;
        var side2 = Corner(triangle, 2) - corner;
        var across = Vector3.Cross(along, side2);
        var determinant = Vector3.Dot(side1, across);
        if (MathF.Abs(determinant) < 1e-9f)
            return false;
        var toFrom = from - corner;
        var u = Vector3.Dot(toFrom, across) / determinant;
        var q = Vector3.Cross(toFrom, side1);
        var v = Vector3.Dot(along, q) / determinant;
        var t = Vector3.Dot(side2, q) / determinant;
        if (u < 0 || v < 0 || u + v > 1 || t < 0 || t >= nearest)
            return false;
        nearest = t;
        weights = new Vector2(u, v);
        return true;
    }
}
