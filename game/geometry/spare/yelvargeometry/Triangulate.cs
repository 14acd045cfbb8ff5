using System.Numerics;

namespace Streethaul.Geometry.YelvarGeometry;

/// <summary>Calls <see cref="PolygonTriangulationWithHoles"/> with pairs of indexes as edges, and returns triangles as triples.</summary>
public static class Triangulate
{
    public static (int a, int b, int c)[] triangulate(Vector2[] points, (int start, int end)[] edges) =>
        [.. PolygonTriangulationWithHoles.triangulate(points, [.. edges.Select(e => e.start)], [.. edges.Select(e => e.end)])
            .Chunk(3).Select(t => (t[0], t[1], t[2]))];
}
