/*
 * Checks the clipping test between a small square thing and a street or a lawn. The row gives only
 * the thing's x, and the returned value and the ref flag must both match the expectation.
 */
using System.Numerics;
using Streethaul.Features;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class FeatureClippingTest
{
    static Vector3[] Square(float size, float x) => [.. Shapes.Box(size, size, x).Select(p => new Vector3(p.X, 0, p.Y))];

    static readonly Feature
        street = new Road(new Line([new(0, 0, -50), new(0, 0, 5), new(0, 0, 50)], null, default), 7),
        lawn = new GroundPolygon(0, default, Square(20, 100), []);

    public static TheoryData<string, Feature, float, bool> Places => new()
    {
        { "in a lane", street, 2, true }, { "reaching into a lane", street, 4, true }, { "beside the street", street, 9, false },
        { "wholly on a lawn", lawn, 95, true }, { "on its border", lawn, 110, true }, { "beside it", lawn, 112, false },
    };

    [Theory, MemberData(nameof(Places))]
    public void A_thing_is_clipped_where_it_overlaps_a_street_or_a_lawn(string place, Feature neighbor, float x, bool expected)
    {
        // The thing reaches 1 to either side of x. At 95 it crosses no border of the lawn, which
        // spans 90 to 110, and must still count. At 112 it starts at 111.
        var thing = new PolygonalSpawnPositionFeature(new(x, 0, 0), Quaternion.Identity, default, Square(2, x), Vector3.One, 0);
        var marked = false;
        Assert.True(expected == PolygonExtensions.IsFeatureClipping(neighbor, thing.GetFeatureEdges(), thing, ref marked), place);
        Assert.Equal(expected, marked);
    }
}
