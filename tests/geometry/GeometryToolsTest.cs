/*
 * Exercises geometry code that runs inside the game or builds whole blocks. Cases with scene
 * components start a host, create the objects in a loaded scene and then call the component
 * directly. The mesh case needs no host.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class GeometryToolsTest
{
    [Fact]
    public void The_checks_that_run_in_the_game_find_no_fault()
    {
        using var host = new Host();
        GeometryTest.test();
        Streethaul.Geometry.YelvarGeometry.GeometryTest.test();
        Assert.Empty(host.LogLines.Errors);
        // The built-in checks report through the log, so the two messages prove that both ran to
        // their end. The texts must match exactly.
        Assert.Equal(["GeneralGeometryeometry all good", "Geometry all good"], host.LogLines.Of(LogLevel.Info));
    }

    [Fact]
    public void An_outline_with_a_hole_becomes_a_closed_block_that_faces_outwards()
    {
        var square = Shapes.Square.Select(p => new Vector3(p.X, 0, p.Y)).ToList();
        Assert.True(PolygonMeshGenerator.PolygonMeshV1(square.ConvertAll(p => p * 2), [square.ConvertAll(p => p / 2)], 2, out var mesh));
        // The two rings have 8 points. Each cap needs 8 triangles because of the hole, and the 8
        // sides need 2 each.
        Assert.Equal((20, 2 * 8 + 8 * 2), (mesh.Positions.Length, mesh.Triangles.Length / 3));
        // Sums signed tetrahedra from the origin, so a missing or inward triangle changes the
        // result. The outline covers 16 and the hole 1, which leaves 15 at a height of 2.
        Assert.Equal(
            15 * 2,
            mesh.Triangles.Chunk(3).Sum(t => Vector3.Dot(mesh.Positions[t[0]], Vector3.Cross(mesh.Positions[t[1]], mesh.Positions[t[2]])))
                / 6,
            1e-4f);
    }

    [Fact]
    public void The_test_bench_fits_buildings_of_the_chosen_height_into_its_outline()
    {
        using var host = new Host();
        PremadeBuildingTestBench bench = null!;
        host.Load("Bench", s => bench = s.Create("Bench").Add<PremadeBuildingTestBench>());
        // Without a configuration there is nothing to fit, and the result is an empty list.
        Assert.Empty(bench.Fit());
        bench.configuration = new()
        {
            minimumCoverage = 0.3f,
            heightBands = [new(), new() { maxHeight = 9, footprints = [new() { width = 8, depth = 8 }] }]
        };
        // Only bands 0 and 1 exist, so the index has to end at 1, the band with the footprint.
        bench.bandIndex = 7;
        Assert.InRange(bench.Fit().Count, 8, 17);
        Assert.True(bench.LastReplaces && bench.bandIndex == 1);
        Assert.Equal(new Color(1, 0.25f, 0.25f), PremadeBuildingTestBench.GetSpawnClassColor(0));
    }

    [Fact]
    public void A_ring_of_objects_can_be_inset_and_finds_the_objects_inside()
    {
        using var host = new Host();
        PolygonBuffering buffering = null!;
        PolygonContainmentTest containment = null!;
        host.Load("Ring", s =>
        {
            SceneObject At(float x, float z)
            {
                var o = s.Create($"{x} {z}");
                o.Transform.Position = new(x, 0, z);
                return o;
            }
            SceneObject[] ring = [At(0, 0), At(10, 0), At(10, 10), At(0, 10)];
            buffering = s.Create("Inset").Add<PolygonBuffering>(b =>
            {
                b.bufferDistance = 1;
                b.polygonPoints = [.. ring.Select(o => o.Transform)];
            });
            containment = s.Create("Test").Add<PolygonContainmentTest>(c =>
            {
                // This ring repeats its first object at the end, while the inset above takes the
                // four corners once.
                c.polygonPoints = [.. ring, ring[0]];
                c.point = At(3, 4);
            });
        });
        buffering.TryBuffer();
        // Every side of the 10 by 10 square moves in by 1, and the corners keep their order.
        Assert.Equal([new(1, 0, 1), new(9, 0, 1), new(9, 0, 9), new(1, 0, 9)], buffering.bufferPoints);
        containment.Test();
        Assert.True(containment.isContained);
    }
}
