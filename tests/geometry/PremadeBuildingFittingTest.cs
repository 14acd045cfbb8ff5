/*
 * Checks how PremadeBuildingFitting replaces a building's outline by a row of models. Replace
 * picks the height band and lets TryReplace add the fitted footprints to a list. The tests then
 * examine their corners, rotation and position, and what is left in the list after a refusal.
 */
using System.Numerics;
using Streethaul.Features;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class PremadeBuildingFittingTest
{
    static readonly PremadeBuildingFitting.Settings settings = PremadeBuildingFitting.Settings.From(new PremadeBuildingConfiguration
    {
        edgeBuffer = 0.5f,
        edgeStep = 0,
        minimumCoverage = 0.5f,
        heightBands =
        [
            new()
            {
                maxHeight = 12,
                footprints = [new() { width = 5, depth = 8, offset = new(1, 2, 3) }, new() { width = 10, depth = 8 }, new() { depth = 9 }]
            },
            new() { minHeight = 12, maxHeight = 50, footprints = [new() { width = 30, depth = 30 }] },
        ],
    })!;

    static Vector3[] Ring(Vector2[] ring) => [.. ring.Select(p => new Vector3(p.X, 7, p.Y))];

    /// <summary>
    /// The height only selects the band, and has to lie in one. The 7 at the end is the height at
    /// which Ring puts its points.
    /// </summary>
    static bool Replace(Vector3[] ring, float height, List<PremadeBuildingFitting.FittedFootprint> results) =>
        PremadeBuildingFitting.TryReplace(
            Rings.Edges(ring),
            PremadeBuildingFitting.GetArea(ring),
            settings.GetBand(height)!,
            settings,
            results,
            7);

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_block_becomes_a_row_of_houses_that_face_outwards_and_keep_apart(bool counterClockwise)
    {
        var ring = Ring(counterClockwise ? Shapes.Box(40, 20).Reversed() : Shapes.Box(40, 20));
        var houses = new List<PremadeBuildingFitting.FittedFootprint>();
        Assert.True(Replace(ring, 11.9f, houses));
        Assert.True(houses.Count >= 6);
        foreach (var house in houses)
        {
            Assert.All(house.corners, corner => Assert.True(MathF.Abs(corner.X) < 20 && MathF.Abs(corner.Z) < 10));
            var middle = house.corners.Aggregate((a, b) => a + b) / 4;
            Assert.DoesNotContain(houses, other => other != house && PolygonExtensions.PointsContainPoint(other.corners, middle));

            var outwards = Vector3.Transform(Vector3.UnitZ, house.rotation);
            // Corner 3 lies behind corner 0, so their difference spans the depth, which is at
            // least 8 in this band.
            Assert.True(Vector3.Dot(house.corners[0] - house.corners[3], outwards) > 7.9f, "The first side isn't the façade.");
            if (house.footprint.width != 5)
                continue;
            var left = Vector3.Transform(-Vector3.UnitX, house.rotation);
            var corner = Vector3.Dot(house.corners[0] - house.corners[1], left) > 0 ? house.corners[0] : house.corners[1];
            // The offset (1, 2, 3) counts from the left front corner: 1 to the right, 3 outwards,
            // and 2 as the final Y, without the ring's 7.
            Assert.Equal(0, Vector3.Distance((corner - left + outwards * 3) with { Y = 2 }, house.position), 1e-4f);
        }
    }

    [Fact]
    public void A_building_that_would_hardly_be_covered_by_models_stays_and_does_not_affect_its_neighbours()
    {
        var houses = new List<PremadeBuildingFitting.FittedFootprint>();
        // 12 belongs to the upper band, since a band excludes its maximum. A buffer of 0.5 on
        // either side leaves 30.1 for the model's 30.
        Assert.True(Replace(Ring(Shapes.Box(31.1f, 31.1f)), 12, houses));
        var before = houses.ToArray();
        // Houses at most 9 deep along the edges cover no more than 70 * 70 - 52 * 52 = 2196 of
        // 4900, which is less than the required half.
        Assert.False(Replace(Ring(Shapes.Box(70, 70)), 3, houses));
        Assert.Equal(before, houses);
        Assert.Null(settings.GetBand(50));
    }
}
