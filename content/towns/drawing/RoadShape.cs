namespace Streethaul.Content;

using static StreetPieces;

/// <summary>
/// Builds the asphalt, kerbs and pavements of a town. The street's material draws edge line, kerb and slabs by the distance from the middle
/// of a street of the usual width. Town streets have any width, so that distance is calculated from the kerb.
/// </summary>
static class RoadShape
{
    // Widths in metres.
    const float EdgeStrip = 0.6f; // on the asphalt's side of its edge
    const float KerbStrip = 0.6f; // on the other side
    const float Overlap = 0.1f; // of these strips with the areas behind them

    public const float PavementWidth = HalfWidth - HalfAsphalt;

    public static void Add(MeshBuilder m, RoadSurface surface)
    {
        Fill(m, surface.Outlines(Overlap - EdgeStrip), EdgeHeight, At(0, Asphalt));
        Fill(m, surface.Band(KerbStrip - Overlap, PavementWidth), PavementHeight, Slabs);
        foreach (var edge in surface.Outlines())
        {
            AddStrip(m, edge, new(-EdgeStrip, AsphaltHeight), new(0, EdgeHeight), Asphalt);
            AddStrip(m, edge, new(-Overlap, KerbHeight), new(KerbStrip, PavementHeight + 0.002f), Pavement);
        }
    }

    /// <summary>Adds a strip along an edge. Each of its two sides has a distance from the edge, outwards, and a height.</summary>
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

    /// <summary>
    /// Returns the offset from a corner to the outer side of a strip that is 1 m wide, so that the strip keeps its width round the corner.
    /// Sharp corners are cut off.
    /// </summary>
    static Vector2 Mitre(Vector2 before, Vector2 corner, Vector2 after)
    {
        var a = RightOf(corner - before);
        var b = RightOf(after - corner);
        return (a + b) / MathF.Max(1 + Vector2.Dot(a, b), 0.5f);
    }

    static Vector2 RightOf(Vector2 direction) => Vector2.Normalize(new(direction.Y, -direction.X));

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
