/*
 * Checks that merging returns the kept points and, for each input point, the index of the one that
 * stands for it.
 */
using System.Numerics;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class MergeQuadTreeTest
{
    [Fact]
    public void Points_within_the_tolerance_are_merged_into_the_first()
    {
        var (points, indices) = MergeQuadTree.merge([new(0, 0), new(0.001f, 0), new(5, 5), new(0, 0.001f)], 0.01f);
        Assert.Equal([new(0, 0), new(5, 5)], points);
        Assert.Equal([0, 0, 1, 0], indices);
    }

    [Theory]
    [InlineData(0f), InlineData(1e-12f)]
    public void Neighbouring_points_can_be_separated_and_equal_points_never_are(float tolerance)
    {
        var random = new Random(1);
        var crowd = new Vector2[500];
        // The bits give 1024 and the seven floats directly above it. At most 64 different places
        // exist for 500 points, so many are exact duplicates.
        for (var i = 0; i < crowd.Length; i++)
            crowd[i] = new(BitConverter.Int32BitsToSingle(0x44800000 + random.Next(8)), random.Next(8) * 1e-5f);
        var (points, indices) = MergeQuadTree.merge(crowd, tolerance);
        Assert.Equal(crowd.Distinct().Count(), points.Length);
        // Each index must lead back to exactly the same point.
        Assert.Equal(crowd, indices.Select(i => points[i]));
    }
}
