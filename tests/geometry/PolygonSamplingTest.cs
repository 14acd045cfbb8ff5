/*
 * Checks how PolygonSampling scatters points over areas and along outlines. The figures are boxes
 * centred on the origin, so the absolute values of a point's coordinates show whether it lies
 * inside. The last test covers areas that can't hold a point.
 */
using System.Numerics;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class PolygonSamplingTest
{
    [Fact]
    public void Trees_keep_their_distance_fill_the_wood_and_leave_the_clearing_free()
    {
        var wood = new FlatPolygon(Shapes.Box(100, 60), [Shapes.Box(30, 30).Reversed()]);
        var trees = PolygonSampling.GeneratePointsWithNoise(4, wood);
        Assert.All(
            trees,
            t => Assert.True(MathF.Abs(t.X) <= 50 && MathF.Abs(t.Z) <= 30 && MathF.Max(MathF.Abs(t.X), MathF.Abs(t.Z)) >= 15));
        for (var i = 0; i < trees.Count; i++)
            for (var j = 0; j < i; j++)
                Assert.True(Vector3.Distance(trees[i], trees[j]) >= 4);
        // The probes run from -47 to 48 along the strip between the clearing and the edge, and a
        // gap in the planting would leave one without a tree nearby.
        for (var x = -47; x < 50; x += 5)
            Assert.Contains(trees, t => Vector3.Distance(t, new(x, 0, 25)) < 8);
        Assert.Equal(trees, PolygonSampling.GeneratePointsWithNoise(4, wood));
    }

    [Fact]
    public void Bushes_are_placed_just_inside_all_sides_of_an_outline()
    {
        Vector3[] garden = [.. Shapes.Box(20, 20).Select(corner => new Vector3(corner.X, 0, corner.Y))];
        var bushes = PolygonSampling.GeneratePointsOnContour(2.5f, garden, tStartEndOffset: 0.2f);
        // A side of 20 at a spacing of 2.5 holds 8 bushes.
        Assert.Equal(4 * 8, bushes.Count);
        Assert.All(bushes, bush => Assert.InRange(MathF.Max(MathF.Abs(bush.X), MathF.Abs(bush.Z)), 9.3f, 10));
        // A bush near a corner can count for two sides, so a side may show up to two more than its
        // own 8.
        foreach (var side in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ])
            Assert.InRange(bushes.Count(bush => Vector3.Dot(bush, side) > 9.3f), 8, 10);
    }

    [Fact]
    public void An_area_without_room_stays_empty()
    {
        Assert.Empty(PolygonSampling.GeneratePointsWithNoise(0, new FlatPolygon(Shapes.Box(10, 10), [])));
        Assert.Empty(PolygonSampling.GeneratePointsWithNoise(1, new FlatPolygon(Shapes.Box(10, 0), [])));
        Assert.Empty(PolygonSampling.GeneratePointsWithNoise(1, new FlatPolygon()));
    }
}
