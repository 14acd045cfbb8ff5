namespace Streethaul.Content;

using static StreetPieces;

/// <summary>
/// Asphalt, kerbs and pavements of a town. A street's edge line, kerb and slabs are drawn by its material, which goes
/// by the distance from the middle of a street of the usual width; here that is counted from the kerb.
/// </summary>
static class RoadShape
{
    /// <summary>Metres on either side of the asphalt's edge.</summary>
    const float EdgeStrip = 0.6f, KerbStrip = 0.6f, Under = 0.1f;
    public const float PavementWidth = HalfWidth - HalfAsphalt;

    public static void Add(MeshBuilder m, RoadSurface surface)
    {
        Fill(m, surface.Outlines(Under - EdgeStrip), EdgeHeight, At(0, Asphalt));
        Fill(m, surface.Band(KerbStrip - Under, PavementWidth), PavementHeight, Slabs);
        foreach (var edge in surface.Outlines())
        {
            AddStrip(m, edge, new(-EdgeStrip, AsphaltHeight), new(0, EdgeHeight), Asphalt);
            AddStrip(m, edge, new(-Under, KerbHeight), new(KerbStrip, PavementHeight + 0.002f), Pavement);
        }
    }

    /// <summary>Its two sides are given by their distance from the edge, outwards, and their height.</summary>
    static void AddStrip(MeshBuilder m, Vector2[] edge, Vector2 inner, Vector2 outer, Color color)
    {
        var outwards = new Vector2[edge.Length];
        for (var i = 0; i < edge.Length; i++)
            outwards[i] = Mitre(edge[(i + edge.Length - 1) % edge.Length], edge[i], edge[(i + 1) % edge.Length]);
        for (var i = 0; i < edge.Length; i++)
        {
            var next = (i + 1) % edge.Length;
            m.Quad(
                On(i, inner),
                On(next, inner),
                On(next, outer),
                On(i, outer),
                At(HalfAsphalt + inner.X, color),
                At(HalfAsphalt + outer.X, color));
        }

        Vector3 On(int i, Vector2 side) => new(edge[i].X + outwards[i].X * side.X, side.Y, edge[i].Y + outwards[i].Y * side.X);
    }

    /// <summary>From a corner outwards, so long that a strip keeps its width round it. Sharp corners are cut.</summary>
    static Vector2 Mitre(Vector2 before, Vector2 corner, Vector2 after)
    {
        var a = RightOf(corner - before);
        var b = RightOf(after - corner);
        return (a + b) / MathF.Max(1 + Vector2.Dot(a, b), 0.5f);
    }

    static Vector2 RightOf(Vector2 way) => Vector2.Normalize(new(way.Y, -way.X));

    internal static void Fill(MeshBuilder m, List<Vector2[]> rings, float height, Color color)
    {
        Vector2[] points = [.. rings.SelectMany(ring => ring)];
        var ends = new int[points.Length];
        var first = 0;
        foreach (var ring in rings)
        {
            for (var i = 0; i < ring.Length; i++)
                ends[first + i] = first + (i + 1) % ring.Length;
            first += ring.Length;
        }
        var triangles = PolygonTriangulationWithHoles.triangulate(points, [.. Enumerable.Range(0, points.Length)], ends);
        for (var i = 0; i < triangles.Length; i += 3)
        {
            var a = points[triangles[i]];
            var b = points[triangles[i + 1]];
            var c = points[triangles[i + 2]];
            var isClockwise = (b.X - a.X) * (c.Y - a.Y) < (b.Y - a.Y) * (c.X - a.X);
            m.Triangle(Place(a), Place(isClockwise ? b : c), Place(isClockwise ? c : b), color);
        }

        Vector3 Place(Vector2 point) => new(point.X, height, point.Y);
    }
}
