using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The triangles of one graphic, in pixels.</summary>
public sealed class UiMesh
{
    UiVertex[] vertices = new UiVertex[8];
    int[] indices = new int[12];
    int vertexCount, indexCount;

    public ReadOnlySpan<UiVertex> Vertices => vertices.AsSpan(0, vertexCount);
    public ReadOnlySpan<int> Indices => indices.AsSpan(0, indexCount);

    public void Clear() => vertexCount = indexCount = 0;

    public int Add(Vector2 position, Vector2 uv, uint color)
    {
        if (vertexCount == vertices.Length)
            Array.Resize(ref vertices, vertexCount * 2);
        vertices[vertexCount] = new UiVertex(position, uv, color);
        return vertexCount++;
    }

    public void Triangle(int a, int b, int c)
    {
        if (indexCount + 3 > indices.Length)
            Array.Resize(ref indices, indices.Length * 2);
        indices[indexCount++] = a;
        indices[indexCount++] = b;
        indices[indexCount++] = c;
    }

    public void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>Adds an upright rectangle by its lower left and upper right corner, each with its texture coordinates.</summary>
    public void Rectangle(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, uint color) =>
        Quad(Add(min, uvMin, color), Add(new(min.X, max.Y), new(uvMin.X, uvMax.Y), color),
            Add(max, uvMax, color), Add(new(max.X, min.Y), new(uvMax.X, uvMin.Y), color));

    /// <summary>
    /// Clips the triangles to a rectangle: left, bottom, right, top. Since they are clipped here and not by the graphics card, a clipped
    /// element needs no draw call of its own.
    /// </summary>
    public void Cut(in Vector4 clip)
    {
        if (IsInside(clip))
            return;
        // The clipped triangles are appended behind the old ones, and then moved to their place.
        var count = indexCount;
        Span<UiVertex> corners = stackalloc UiVertex[8], next = stackalloc UiVertex[8];
        for (var i = 0; i < count; i += 3)
        {
            for (var k = 0; k < 3; k++)
                corners[k] = vertices[indices[i + k]];
            var n = ConvexCut.ToRectangle(corners, 3, next, clip);
            if (n < 3)
                continue;
            var first = Add(corners[0].Position, corners[0].Uv, corners[0].Color);
            for (var k = 1; k < n; k++)
                Add(corners[k].Position, corners[k].Uv, corners[k].Color);
            for (var k = 2; k < n; k++)
                Triangle(first, first + k - 1, first + k);
        }
        indexCount -= count;
        Array.Copy(indices, count, indices, 0, indexCount);
    }

    bool IsInside(in Vector4 clip)
    {
        foreach (ref readonly var v in Vertices)
            if (v.Position.X < clip.X || v.Position.Y < clip.Y || v.Position.X > clip.Z || v.Position.Y > clip.W)
                return false;
        return true;
    }
}
