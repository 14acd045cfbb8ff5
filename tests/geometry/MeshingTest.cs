/*
 * Checks the meshes of buildings and ground areas by measures that reveal missing, doubled or
 * turned triangles: volume, area and counts. Meshing first calculates a PolygonMeshInfo from
 * polygons, and PolygonMeshV1 then copies it into a Mesh. The pooled case passes one Mesh through
 * several fills to show that nothing of the earlier content stays.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class MeshingTest
{
    /// <summary>
    /// Lays a planar ring on the ground, so that its Y becomes Z.
    /// </summary>
    static Vector3[] Ground(Vector2[] ring) => [.. ring.Select(p => new Vector3(p.X, 0, p.Y))];

    /// <summary>
    /// Prepares the polygon, cuts its corners and passes both the original and the cut outline on.
    /// The roof is handed out so that the caller can compare its area. A cut of 0 keeps the
    /// corners.
    /// </summary>
    static PolygonMeshInfo Building(FlatPolygon polygon, float cut, float height, float baseHeight, out FlatPolygon roof)
    {
        polygon.calculateAccumulatedLengths();
        var bevel = new Bevel(polygon, [.. Enumerable.Repeat(cut, polygon.points.Length)]);
        roof = bevel.finalize();
        return Meshing.CalculateBuildingMeshingWithHoles(polygon, Vector3.Zero, height, baseHeight, bevel, roof);
    }

    /// <summary>
    /// The volume between the triangles and the ground. It is only right if no triangle is missing and all of them face outwards.
    /// </summary>
    static float Volume(PolygonMeshInfo mesh) => mesh.triangles!.Chunk(3)
        .Sum(t => Vector3.Dot(mesh.vertices![t[0]], Vector3.Cross(mesh.vertices[t[1]], mesh.vertices[t[2]]))) / 6;

    [Theory]
    [InlineData(0), InlineData(0.5f)]
    public void A_building_with_a_courtyard_is_closed_and_faces_outwards(float cut)
    {
        // Built with both rings in the wrong direction and then turned, so it must behave like the
        // polygon built correctly.
        var reversed = new FlatPolygon(Shapes.Box(20, 10).Reversed(), [Shapes.Box(8, 4)]);
        reversed.reverse();
        foreach (var polygon in new[] { new FlatPolygon(Shapes.Box(20, 10), [Shapes.Box(8, 4).Reversed()]), reversed })
        {
            var mesh = Building(polygon, cut, 6, 0, out var roof);
            Assert.Equal(roof.calculateArea() * 6, Volume(mesh), 0.01f);
            // Seen from the origin on the ground, a roof adds a third of the volume of an upright
            // block. The walls alone give two thirds, hence the factor 1.5.
            Assert.Equal(
                polygon.calculateArea() * 6,
                Volume(Meshing.CalculateBuildingMeshingNoTopFace(polygon, Vector3.Zero, 6)) * 1.5f,
                0.01f);
            foreach (var t in mesh.triangles!.Chunk(3))
            {
                var a = mesh.vertices![t[0]];
                var b = mesh.vertices[t[1]];
                var c = mesh.vertices[t[2]];
                // Compares the winding with the stored normal. The limit allows the normal to lean
                // up to about 53 degrees from its face.
                Assert.True(Vector3.Dot(Vector3.Cross(b - a, c - a).Normalized(), mesh.normals![t[0]]) > 0.6f);
            }
        }
    }

    [Fact]
    public void Every_cut_corner_has_its_own_wall()
    {
        var plain = Building(new FlatPolygon(Shapes.Box(10, 10), []), 0, 3, 5, out _);
        // The roof has 4 points and 2 triangles, and each of the 4 walls has its own 4 points and
        // 2 triangles.
        Assert.Equal((4 + 16, 2 + 8), (plain.vertices!.Length, plain.triangles!.Length / 3));
        Assert.Equal((5, 8), (plain.vertices.Min(v => v.Y), plain.vertices.Max(v => v.Y)));
        var cut = Building(new FlatPolygon(Shapes.Box(10, 10), []), 0.5f, 3, 0, out _);
        // Four cuts make 8 corners and 8 walls. The 18 wall points are 9 pairs, one more than
        // there are corners.
        Assert.Equal((8 + 18, 6 + 16), (cut.vertices!.Length, cut.triangles!.Length / 3));
        // The first 8 points belong to the roof. Along the walls the texture runs to 40, the
        // length around the uncut outline.
        Assert.Equal(40, cut.uvs!.Skip(8).Max(uv => uv.X), 1e-4f);
    }

    [Fact]
    public void Areas_with_a_soft_border_cover_their_outline_once()
    {
        var outer = Shapes.Box(20, 10);
        var inner = Shapes.Box(16, 6);
        List<Vector3> Ring(Vector2[] ring) => [.. Ground(ring)];
        // Three ways to build the same area with a border 2 wide. The second takes the inner ring
        // in the opposite direction, and the third derives it from a skeleton.
        PolygonMeshInfo[] meshes =
        [
            Meshing.CalculatePolygonIntrudedBeveledStraightConnectMeshing(Ring(outer), Ring(inner), Color.Black, Color.White, 0, default),
            Meshing.CalculatePolygonFlatIntrudedBeveledMeshing(
                Ring(outer),
                Ring([.. inner.Reversed()]),
                Color.Black,
                Color.White,
                0,
                default),
            Meshing.CalculatePolygonFlatIntrudedWithHolesMeshing(new StraightSkeleton(new FlatPolygon(outer, []), 2), Color.Black,
                Color.White, 0, default, true),
        ];
        foreach (var mesh in meshes)
        {
            // A gap would lower the sum below 20 * 10 and an overlap would raise it.
            Assert.Equal(200, Shapes.Area([.. mesh.vertices!.Select(v => new Vector2(v.X, v.Z))], mesh.triangles!), 0.01f);
            // The outer corners all lie at x = 10 or -10, the inner ones at 8 or -8, so x alone
            // tells which colour is due.
            Assert.All(
                mesh.vertices!.Zip(mesh.vertexColors!),
                v => Assert.Equal(MathF.Abs(v.First.X) == 10 ? Color.Black : Color.White, v.Second));
        }
    }

    [Fact]
    public void A_pooled_mesh_is_cleared_before_it_is_reused()
    {
        var mesh = new Mesh();
        Assert.True(Meshing.PolygonMeshV1(Building(new FlatPolygon(Shapes.Box(10, 10), []), 0, 3, 0, out _), mesh,
            VertexAttributesUsed.Tangents, false, false, true));
        Assert.Equal((20, 20, 20), (mesh.Normals.Length, mesh.Uv.Length, mesh.Tangents.Length));
        // Info without any content is refused with false.
        Assert.False(Meshing.PolygonMeshV1(new PolygonMeshInfo(), mesh, VertexAttributesUsed.Default, false, false, true));
        Assert.True(Meshing.PolygonMeshV1(Meshing.CalculatePolygonFlatMeshing(Ground(Shapes.Box(4, 4)), default), mesh,
            VertexAttributesUsed.Default, false, false, true));
        // The flat area brings only positions. Normals left from the 20 earlier points would no
        // longer match the 4 new ones.
        Assert.Equal((4, 0, 0, 0), (mesh.Positions.Length, mesh.Normals.Length, mesh.Uv.Length, mesh.Tangents.Length));

        var box = Ground(Shapes.Box(4, 4));
        foreach (var fill in (Func<bool>[])
            [
                () => Meshing.PolygonMeshV1(
                    Meshing.CalculatePolygonFlatMeshing(box, default),
                    mesh,
                    VertexAttributesUsed.Default,
                    false,
                    false,
                    true),
                () => Meshing.FlatQuad(box, mesh),
                () => Meshing.LineMesh(box, 0, box.Length, LineMeshSettings.Default, mesh, null, 0),
            ])
        {
            // Two parts are set before each fill, so every way of filling has to reset them to
            // one.
            mesh.SubMeshes = [3, 3];
            Assert.True(fill());
            Assert.Equal(1, mesh.SubMeshCount);
        }
    }

    [Fact]
    public void The_ground_has_holes_where_other_areas_lie()
    {
        var rings = Meshing.ClipGroundPolygon(Ground(Shapes.Box(100, 100)), [Ground(Shapes.Box(10, 10)), Ground(Shapes.Box(10, 10, 5))]);
        // The holes overlap and together cover 15 by 10, which must be removed only once. The
        // expected size includes a margin of 0.05 on each side. Signed areas let the holes count
        // against the outline.
        Assert.Equal(10000 - 15.1f * 10.1f, MathF.Abs(rings.Sum(r => PolygonExtensions.SignedAreaXZ(r))), 0.1f);
    }
}
