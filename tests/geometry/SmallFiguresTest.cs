/*
 * Checks small geometric helpers: where a line meets a circle, the corners of a turned box, points
 * on a grid, and the plane of a polygon in space. The tests don't depend on one another, and only
 * the one with the box needs a Host, to get a renderer with a transform.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class SmallFiguresTest
{
    /// <summary>
    /// The circle has a radius of 3. A line that touches it gives the same point twice, one that
    /// starts inside gives its start as the first point, and one that lies wholly inside doesn't
    /// meet it.
    /// </summary>
    [Theory]
    [InlineData(-9, 0, 9, 0, "<-3, 0> <3, 0>")]
    [InlineData(-9, 3, 9, 3, "<0, 3> <0, 3>")]
    [InlineData(0, 0, 9, 0, "<0, 0> <3, 0>")]
    [InlineData(-1, 0, 1, 0, "")]
    [InlineData(-9, 4, 9, 4, "")]
    public void A_line_meets_the_outline_of_a_circle(float x1, float y1, float x2, float y2, string expected)
    {
        var meets = PolygonExtensions.DoesLineIntersectCircle(new(x1, y1), new(x2, y2), Vector2.Zero, 3, out var first, out var second);
        Assert.Equal(expected, meets ? $"{first} {second}" : "");
    }

    [Fact]
    public void A_box_turns_with_its_object()
    {
        using var host = new Host();
        var renderer = host.Load("Scene", static _ => { }).Create("Box").Add<MeshRenderer>();
        // Without a mesh there are no bounds, and hence no corners.
        Assert.Null(OrientedBoundingBox.GetOrientedBoxCorners(renderer));
        renderer.Mesh = new Mesh { Bounds = new Bounds(Vector3.Zero, new Vector3(2, 4, 6)) };
        renderer.Transform.Place(new(10, 0, 0), Rotations.Yaw(90));
        var corners = OrientedBoundingBox.GetOrientedBoxCorners(renderer)!;
        // The turn takes (x, y, z) to (z, y, -x). Corner 0 is (-1, -2, -3) in the box, and so
        // lands at (10 - 3, -2, 1).
        Assert.Equal([new(7, -2, 1), new(7, -2, -1), new(7, 2, 1)], corners.Take(3).Select(Rounded));
        Assert.Equal(new(13, 2, -1), Rounded(corners[7]));
        var turned = OrientedBoundingBox.GetBoundingRect(OrientedBoundingBox.RotatePoints([new(0, 0), new(4, 1)], 90));
        Assert.Equal((-1, 0, 1, 4), (MathF.Round(turned.X), MathF.Round(turned.Y), MathF.Round(turned.Width), MathF.Round(turned.Height)));
    }

    static Vector3 Rounded(Vector3 p) => new(MathF.Round(p.X), MathF.Round(p.Y), MathF.Round(p.Z));

    [Fact]
    public void A_grid_fills_an_area_or_only_the_middles_of_its_sides()
    {
        Vector3[] Square(float size) => [new(0, 0, 0), new(0, 0, size), new(size, 0, size), new(size, 0, 0)];
        // The bounds, given as centre and size, limit the grid to 2 by 2 points, although the
        // square is 5 wide.
        Assert.Equal(4, PolygonSampling.GeneratePointsUniform(1, new Bounds(new(1, 0, 1), new(2, 0, 2)), Square(5)).Count);
        Assert.Empty(PolygonSampling.GeneratePointsUniform(0, Square(5)));
        var all = PolygonSampling.GeneratePointsUniform(1, Square(60));
        var rim = PolygonSampling.GeneratePointsUniformContour(1, Square(60));
        Assert.InRange(rim.Count, all.Count / 50, all.Count / 4);
        Assert.All(
            rim,
            p => Assert.InRange(
                new[] { (30, 0), (30, 60), (0, 30), (60, 30) }.Min(m => Vector3.Distance(p, new(m.Item1, 0, m.Item2))),
                0, 17));
    }

    [Fact]
    public void A_ring_in_space_is_projected_onto_the_ground()
    {
        var wall = new TriangulatedPolygon { outside = [new(3, 0, 0), new(3, 0, 5), new(3, 4, 0)] };
        wall.CalcPlaneNormal(Vector3.UnitX);
        Assert.Equal(Vector3.UnitX, wall.planeNormal);
        wall.CalcRotation();
        // The rotation turns the wall's normal to the Z axis, so Z becomes the distance of the
        // plane x = 3 from the origin.
        Assert.All(wall.outside, p => Assert.Equal(3, Vector3.Transform(p, wall.rotation).Z, 1e-5f));
        var facade = new TriangulatedPolygon { outside = [new(0, 0, 0), new(1, 0, 0), new(0, 1, 0)] };
        // CalcRotation finds the normal itself here, as CalcPlaneNormal wasn't called before.
        facade.CalcRotation();
        Assert.Equal(-Vector3.UnitZ, facade.planeNormal);
    }
}
