/*
 * Checks the meshes that Meshing.LineMesh makes of a line of points. Build uses the default
 * settings and requires success. The tests then pick vertices by their texture coordinates, whose
 * X is the distance along the line and whose Y tells the two edges apart.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class RibbonTest
{
    static Mesh Build(params Vector3[] points)
    {
        var mesh = new Mesh();
        Assert.True(Meshing.LineMesh(points, 0, points.Length, LineMeshSettings.Default, mesh, null, 0));
        return mesh;
    }

    [Fact]
    public void A_straight_ribbon_fades_out_at_both_ends()
    {
        // The second point nearly coincides with the first, and must not add a cross-section of
        // its own.
        var mesh = Build(new(0, 0, 0), new(0, 0, 0.0001f), new(0, 0, 100));
        Assert.Equal([0, 10, 50, 90, 100], mesh.Uv.Where(uv => uv.Y == 0).Select(uv => uv.X));
        Assert.Equal([0, 1, 1, 1, 0], mesh.Colors.Where((_, i) => i % 2 == 0).Select(c => c.A));
        // The length of 100 times a width of 14, which is 7 on either side of the line.
        Assert.Equal(1400, Shapes.Area([.. mesh.Positions.Select(p => new Vector2(p.X, p.Z))], mesh.Triangles), 0.1f);
    }

    [Theory]
    [InlineData(1), InlineData(-1)]
    public void A_corner_is_round_outside_and_sharp_inside(int side)
    {
        var mesh = Build(new(0, 0, 0), new(0, 0, 100), new(side * 100, 0, 100));
        Assert.Equal(36, mesh.Positions.Length);
        var corner = mesh.Positions.Where((_, i) => mesh.Uv[i].X == 100).ToArray();
        Assert.Equal(16, corner.Length);
        // The inner edges of both legs meet here, 7 from either line. Half of the 16 corner
        // vertices share this point, and the others lie on an arc.
        var inner = new Vector3(side * 7, 0, 93);
        Assert.Equal(8, corner.Count(p => Vector3.Distance(p, inner) < 0.001f));
        Assert.All(
            corner.Where(p => Vector3.Distance(p, inner) > 0.001f),
            p => Assert.Equal(7, Vector3.Distance(p, new(0, 0, 100)), 0.001f));
        Assert.All(mesh.Colors.Where((_, i) => mesh.Uv[i].X == 100), c => Assert.Equal(0, c.A));
    }

    [Fact]
    public void A_line_without_length_clears_the_mesh()
    {
        var mesh = Build(new(0, 0, 0), new(0, 0, 100), new(0, 0, 0));
        // The mesh was filled before, so empty positions prove that this call cleared it.
        Assert.False(Meshing.LineMesh([Vector3.One, Vector3.One, Vector3.Zero], -1, 3, LineMeshSettings.Default, mesh, null, 0));
        Assert.Empty(mesh.Positions);
    }
}
