using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Clips a convex polygon to a rectangle, one edge after the other.</summary>
static class ConvexCut
{
    /// <summary>
    /// Writes the result to <paramref name="corners"/> and returns its number of corners. Both spans need room for 8 corners.
    /// </summary>
    public static int ToRectangle(Span<UiVertex> corners, int count, Span<UiVertex> scratch, in Vector4 clip)
    {
        ReadOnlySpan<Vector3> edges = [new(1, 0, -clip.X), new(0, 1, -clip.Y), new(-1, 0, clip.Z), new(0, -1, clip.W)];
        foreach (var edge in edges)
        {
            count = ToEdge(corners[..count], scratch, edge);
            scratch[..count].CopyTo(corners);
        }
        return count;
    }

    static int ToEdge(ReadOnlySpan<UiVertex> corners, Span<UiVertex> kept, Vector3 edge)
    {
        var n = 0;
        for (var i = 0; i < corners.Length; i++)
        {
            var a = corners[i];
            var b = corners[(i + 1) % corners.Length];
            var depthA = Depth(a, edge);
            var depthB = Depth(b, edge);
            if (depthA >= 0)
                kept[n++] = a;
            if (depthA >= 0 != depthB >= 0)
                kept[n++] = Between(a, b, depthA / (depthA - depthB));
        }
        return n;
    }

    static float Depth(in UiVertex v, Vector3 edge) => v.Position.X * edge.X + v.Position.Y * edge.Y + edge.Z;

    /// <summary>
    /// Takes the colour of the nearer corner instead of mixing both. That is enough: the corners of a triangle have one colour,
    /// or fade to transparent at a soft edge.
    /// </summary>
    static UiVertex Between(in UiVertex a, in UiVertex b, float t) =>
        new(Vector2.Lerp(a.Position, b.Position, t), Vector2.Lerp(a.Uv, b.Uv, t), t < 0.5f ? a.Color : b.Color);
}
