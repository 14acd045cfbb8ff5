/*
 * Checks the two ways in which an outline is reshaped: StraightSkeleton moves its sides inwards,
 * and Bevel cuts its corners. Both take a FlatPolygon whose outline runs clockwise and whose holes
 * run the other way, and their finalize returns the resulting polygon. The skeleton also keeps the
 * original points, so its triangles can cover the whole outline, including the strip between old
 * and new border.
 */
using System.Numerics;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class InsetAndBevelTest
{
    static readonly Vector2[] ClockwiseSquare = [new(1, 1), new(1, -1), new(-1, -1), new(-1, 1)];

    /// <summary>
    /// Gives points a fixed order, so that a comparison does not depend on where the ring starts.
    /// </summary>
    static Vector2[] Sorted(IEnumerable<Vector2> points) => [.. points.OrderBy(p => p.X).ThenBy(p => p.Y)];

    [Fact]
    public void The_inset_of_a_square_is_a_smaller_square()
    {
        var skeleton = new StraightSkeleton(new FlatPolygon(ClockwiseSquare, []), 0.5f);
        // Four outline points are followed by four inset ones. The strip takes 4 * 2 triangles and
        // the inner square 2, which makes 30 indices.
        Assert.Equal(
            (8, 8, 4, 30),
            (skeleton.points.Length, skeleton.edges.Length, skeleton.originalEdgeCount, skeleton.triangulateFull().Length));
        Assert.Equal([.. ClockwiseSquare, .. ClockwiseSquare.Select(p => p / 2)], skeleton.points);
        Assert.Equal([0, 0, 0, 0, 0.5f, 0.5f, 0.5f, 0.5f], skeleton.distances);
        // The outline covers 4 and the inset square 1, so the border strip has to cover 3.
        Assert.Equal(3, Shapes.Area(skeleton.points, skeleton.triangulateBorder()), 1e-4f);
        Assert.Equal([4, 5, 6, 7], skeleton.getInnerPoints());
    }

    [Fact]
    public void A_square_that_is_too_small_shrinks_to_its_centre()
    {
        // The sides are only 1 away from the centre, so they meet before the inset of 2 is
        // reached. All four corners then lead to the single point with index 4, and no polygon
        // remains.
        var skeleton = new StraightSkeleton(new FlatPolygon(ClockwiseSquare, []), 2);
        Assert.Equal([.. ClockwiseSquare, Vector2.Zero], skeleton.points);
        Assert.Equal(4, skeleton.edges.Length);
        Assert.All(skeleton.skeleton[..4], row => Assert.Equal([4], row));
        Assert.Empty(skeleton.finalize().points);
        Assert.Equal(4, Shapes.Area(skeleton.points, skeleton.triangulateFull()), 1e-4f);
    }

    [Fact]
    public void An_inset_of_zero_returns_the_outline()
    {
        var skeleton = new StraightSkeleton(new FlatPolygon(ClockwiseSquare, []), 0);
        Assert.Equal(ClockwiseSquare, skeleton.finalize().points);
        Assert.Equal(4, Shapes.Area(skeleton.points, skeleton.triangulateFull()), 1e-4f);
    }

    [Fact]
    public void An_inset_enlarges_a_hole_and_splits_a_shape_at_its_waist()
    {
        // The outline shrinks to 8 by 8 while the hole grows to 4 by 4.
        var ring = new StraightSkeleton(new FlatPolygon(Shapes.Box(10, 10), [Shapes.Box(2, 2).Reversed()]), 1).finalize();
        Assert.Equal([4, 4], ring.componentCount);
        Assert.Equal(64 - 16, ring.calculateArea(), 1e-3f);

        // The shape is only 2 high at x = 8 but 6 high at its ends. An inset of 1.5 from both
        // sides closes the waist and leaves two parts.
        Vector2[] waisted = [new(0, 0), new(0, 6), new(8, 4), new(16, 6), new(16, 0), new(8, 2)];
        var parts = new StraightSkeleton(new FlatPolygon(waisted, []), 1.5f).finalize();
        Assert.Equal(2, parts.componentCount.Length);
    }

    public static TheoryData<string, Vector2[], float> OddOutlines => new()
    {
        { "a strip with points in the middle of its sides", [new(0, 0), new(0, 5), new(10, 5), new(20, 5), new(20, 0), new(10, 0)], 3 },
        { "a sliver", [new(0, 0), new(50, 0.01f), new(100, 0)], 2 },
        {
            "smaller than a metre with a nearly straight corner",
            [new(0, 0), new(0.0001f, 0.3f), new(0, 0.6f), new(0.5f, 0.6f), new(0.5f, 0)],
            0.1f
        },
    };

    [Theory, MemberData(nameof(OddOutlines))]
    public void Every_outline_gets_a_surface(string outline, Vector2[] ring, float amount)
    {
        var polygon = new FlatPolygon(ring, []);
        // The left condition runs first, so the area has been calculated before signedArea is
        // read. A positive sign means counterclockwise and has to be turned.
        if (polygon.calculateArea() > 0 && polygon.signedArea > 0)
            polygon.reverse();
        var skeleton = new StraightSkeleton(polygon, amount);
        var area = Shapes.Area(skeleton.points, skeleton.triangulateFull());
        // The tolerance is relative, because the sliver covers just 0.5.
        Assert.True(MathF.Abs(area - polygon.area) <= polygon.area * 0.01f, $"{outline}: {area} instead of {polygon.area}");
        // The sum is not finite if either coordinate is not.
        Assert.All(skeleton.finalize().points, p => Assert.True(float.IsFinite(p.X + p.Y)));
    }

    [Fact]
    public void Corners_are_cut_to_the_given_length_for_both_directions_of_a_polygon()
    {
        Vector2[] ring = [new(0, 0), new(10, 2), new(14, 12), new(-3, 9)];
        var reversed = new FlatPolygon(ring, []);
        reversed.reverse();
        foreach (var polygon in new[] { reversed, new FlatPolygon(ring.Reversed(), []) })
        {
            var bevel = new Bevel(polygon, [0.5f, 0.5f, 0.5f, 0.5f]);
            // The given length is that of the new side, not the distance cut from the old ones.
            for (var i = 0; i < 4; i++)
                Assert.Equal(0.5f, Vector2.Distance(bevel.getPointBefore(i), bevel.getPointAfter(i)), 1e-4f);
            var cut = bevel.finalize();
            Assert.Equal((8, 8, 8), (cut.points.Length, cut.edgeStart.Length, cut.componentCount[0]));
            cut.calculateArea();
            Assert.True(cut.signedArea < 0);
        }
    }

    [Fact]
    public void Short_edges_get_short_cuts_and_straight_or_folded_points_stay_on_the_line()
    {
        var small = new Bevel(new FlatPolygon(Shapes.Box(0.2f, 0.2f), []), [0.2f, 0.2f, 0.2f, 0.2f]);
        // A cut of 0.2 would take 0.141 from both ends of a side that is only 0.2 long, so Bevel
        // has to reduce it.
        Assert.All(small.pointRetractions, r => Assert.Equal(0.02929f, r, 1e-5f));

        Vector2[] ring = [new(0, 0), new(0, 5), new(0, 10), new(10, 10), new(10, 20), new(10, 10), new(10, 0)];
        var bevel = new Bevel(new FlatPolygon(ring, []), [0, 1, 0, 0, 1, 0, 0]);
        // Point 1 lies on a straight side, and its cut of 1 becomes 0.5 to each side. Point 4 is
        // the tip of a fold without width, where the cut is dropped.
        Assert.Equal([0, 0.5f, 0, 0, 0, 0, 0], bevel.pointRetractions);
        Assert.Equal([new(0, 4.5f), new(0, 5.5f)], Sorted(bevel.finalize().points.Except(ring)));
    }
}
