/*
 * Checks that figures are covered by clockwise triangles. PolygonTriangulationWithHoles works on
 * points and the edges between them, FlatPolygon derives these from rings, and
 * PolygonTriangulation takes positions in space. Shapes.Area sums up the triangles, so that a
 * comparison with the figure's area reveals gaps and overlaps.
 */
using System.Numerics;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class TriangulationTest
{
    static Vector2[] Points(params float[] xy) => [.. xy.Chunk(2).Select(p => new Vector2(p[0], p[1]))];

    /// <summary>
    /// The numbers are the triangles and the area. An outline with holes gives points + 2 * holes -
    /// 2 triangles, thus 8 + 2 - 2 = 8 for the square with one hole. An area of 0 means that the
    /// calls only have to return.
    /// </summary>
    public static TheoryData<string, Vector2[][], int, float> Figures => new()
    {
        { "a turned square", [Points(0, 0, 4, 0, 4, 4, 0, 4)], 2, 16 },
        { "an L", [Points(0, 0, 6, 0, 6, 2, 2, 2, 2, 6, 0, 6)], 4, 20 },
        { "a hole", [Shapes.Box(10, 10), Shapes.Box(4, 4).Reversed()], 8, 84 },
        { "a hole that turns like its outline", [Shapes.Box(10, 10), Shapes.Box(4, 4)], 8, 84 },
        { "two apart", [Shapes.Box(2, 2), Shapes.Box(2, 2, 10)], 4, 8 },
        { "a star that turns round twice", [Points(0, 10, 6, -8, -10, 3, 10, 3, -6, -8)], 0, 0 },
    };

    [Theory, MemberData(nameof(Figures))]
    public void A_figure_is_covered_by_clockwise_triangles(string figure, Vector2[][] rings, int triangles, float area)
    {
        // The rings after the first are passed as holes, even the second square of "two apart",
        // which lies outside the first and is filled.
        var polygon = new FlatPolygon(rings[0], rings[1..]);
        var indices = PolygonTriangulationWithHoles.triangulate(polygon.points, polygon.edgeStart, polygon.edgeEnd);
        if (area > 0)
            Assert.Equal(triangles, indices.Length / 3);
        if (area > 0)
            Assert.Equal(area, Shapes.Area(polygon.points, indices), 1e-3f);
        Assert.True(area == 0 || polygon.triangulate().Length > 0, figure);
    }

    [Fact]
    public void Inner_edges_become_sides_of_triangles_but_not_borders()
    {
        var points = Points(0, 0, 4, 0, 4, 4, 0, 4);
        int[] starts = [0, 1, 2, 3, 0], ends = [1, 2, 3, 0, 2];
        // The flag marks the diagonal from 0 to 2 as an inner edge, so both halves are filled and
        // have it as a side.
        var halves = PolygonTriangulationWithHoles.triangulateFull(points, starts, ends, [false, false, false, false, true]);
        Assert.Equal(16, Shapes.Area(points, halves));
        Assert.All(halves.Chunk(3), t => Assert.Equal([0, 2], t.Intersect([0, 2]).Order()));
        // Without flags the diagonal counts as a border, and only one half is filled.
        Assert.Equal(8, Shapes.Area(points, PolygonTriangulationWithHoles.triangulate(points, starts, ends)));
    }

    /// <summary>
    /// The fifth edge spoils a valid square: it joins a point with itself, ends below the range of
    /// indices, or starts beyond the last one, 3.
    /// </summary>
    [Theory]
    [InlineData(0, 0), InlineData(0, -1), InlineData(4, 1)]
    public void An_invalid_edge_gives_no_triangles(int start, int end) =>
        Assert.Empty(PolygonTriangulationWithHoles.triangulate(Shapes.Box(1, 1), [0, 1, 2, 3, start], [1, 2, 3, 0, end]));

    [Fact]
    public void A_ring_of_many_thousand_points_needs_no_deep_stack()
    {
        var ring = new Vector2[20000];
        for (var i = 0; i < ring.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(-i * MathF.Tau / ring.Length);
            ring[i] = new Vector2(cos, sin) * (i % 2 == 0 ? 1000 : 900);
        }
        int[] triangles = [];
        // Recursion as deep as the number of points would overflow this stack of 256 KB, and end
        // the whole test process.
        var worker = new Thread(() => triangles = new FlatPolygon(ring, []).triangulate(), 256 * 1024);
        worker.Start();
        worker.Join();
        Assert.Equal(ring.Length - 2, triangles.Length / 3);
    }

    [Fact]
    public void A_hole_whose_first_point_is_hidden_is_triangulated_too()
    {
        static List<Vector3> Ring(params float[] xz) => [.. Points(xz).Select(p => new Vector3(p.X, 0, p.Y))];
        var outer = Ring(0, 0, 0, 20, 20, 20, 20, 0);

        // The hole's first point lies deep in a notch, and is not visible from any corner of the outline.
        var hole = Ring(10, 10, 11, 5, 15, 5, 15, 15, 5, 15, 5, 5, 9, 5);
        var triangles = PolygonTriangulation.TriangulateWithHoles(outer, [hole])!;
        Vector2[] points = [.. outer.Concat(hole).Select(p => new Vector2(p.X, p.Z))];
        // The hole is a square of 100 without its notch, a triangle of 2 * 5 / 2 = 5.
        Assert.Equal(400 - 95, Shapes.Area(points, [.. triangles]), 0.01f);
        Assert.Equal([3, 0, 1, 1, 2, 3], PolygonTriangulation.Triangulate(outer));
        // A counterclockwise outline gives an empty result.
        Assert.Empty(PolygonTriangulation.Triangulate(Enumerable.Reverse(outer).ToArray())!);
    }
}
