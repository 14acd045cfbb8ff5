/*
 * Checks the helpers that compare, cross, smooth and offset lines on the ground, where y is 0 and
 * x and z carry the shape. Most cases use short lines with coordinates that can be followed by
 * hand. Random or shifted places are used where rounding is the danger, with fixed seeds or steps
 * so that a failure can be repeated.
 */
using System.Numerics;
using Streethaul.Features;
using Streethaul.Geometry;
using Xunit;

namespace Streethaul.Tests.Geometry;

public class LineMathTest
{
    /// <summary>
    /// Reads the numbers in pairs of x and z, so their count must be even.
    /// </summary>
    static Line Street(params float[] xz) => new([.. xz.Chunk(2).Select(p => new Vector3(p[0], 0, p[1]))], null, default);

    [Fact]
    public void A_duplicate_street_is_recognised_in_both_directions()
    {
        var street = Street(0, 0, 10, 0, 20, 5);
        // Runs backwards with each point 1 away from its partner, which still has to count as
        // equal.
        var back = Street(20, 6, 10, 1, 1, 0);
        Assert.True(LineMath.AreLinesEqual(street, back));
        // The ends match, but the point in the middle is missing.
        Assert.False(LineMath.AreLinesEqual(street, Street(0, 0, 20, 5)));

        Line[] parts = [Street(0, 0, 10, 0), Street(10, 0, 20, 5), Street(10, 0, 0, 0), Street(20, 5, 10, 0)];
        Assert.All(parts, part => Assert.True(LineMath.IsLineSubsetOfOtherLine(part, street)));
        Assert.False(LineMath.IsLineSubsetOfOtherLine(Street(0, 0, 0, 15), street));
        LineMath.IsLineSubsetOfOtherLine(Street(0, 0, 10, 15), street, 30, out var confidence);
        // The start matches fully and counts 1. The second point is 15 away from (10, 0), half of
        // the tolerance of 30, and counts 0.5. The mean is 0.75.
        Assert.Equal(0.75f, confidence, 1e-4f);
    }

    [Fact]
    public void Streets_that_only_meet_at_an_end_cross_there()
    {
        var random = new Random(1);
        Vector3 Place() => new(random.NextSingle() * 2446, 0, random.NextSingle() * 2446);
        for (var i = 0; i < 1000; i++)
        {
            var end = Place();
            // Both edges touch only at the shared point, where rounding could put the crossing
            // just beyond an end. The two calls try different directions of the first edge.
            Assert.True(PolygonExtensions.DoEdgesIntersect(Place(), end, Place(), end));
            Assert.True(PolygonExtensions.DoEdgesIntersect(end, Place(), Place(), end));
        }
    }

    [Theory]
    [InlineData(5), InlineData(-5)]
    public void Lines_meet_ahead_of_their_point_or_behind_it(float at)
    {
        Assert.True(LineMath.LineIntersection(Vector3.Zero, Vector3.UnitX, new(at, 0, 3), Vector3.UnitZ, out var crossing));
        Assert.Equal(new Vector3(at, 0, 0), crossing);
        // Parallel lines have no crossing, even if their directions are opposite.
        Assert.False(LineMath.LineIntersection(Vector3.Zero, Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitX, out _));
    }

    [Fact]
    public void Movement_along_a_spline_follows_its_curves_and_stops_at_its_ends()
    {
        var line = Street(0, 0, 50, 0, 50, 50);
        line.CalculateSpline();
        var length = LineMath.GetSplineLength(line.splinePoints, 16);
        // The street measures 100 along its points, and the curve may add only a little.
        Assert.InRange(length, 100, 102);
        // A distance before the start or past the end is held at that end, in the first or the
        // last of the two curves.
        foreach (var (distance, place, curve) in new[] { (-5f, line.startPoint, 0), (length + 50, line.endPoint, 1) })
        {
            Assert.True(LineMath.EvaluateSplineAtDistance(line.splinePoints, distance, out var position, out _, out var index, 16));
            Assert.Equal((place, curve), (position, index));
        }
        var before = line.startPoint;
        for (var d = 1; d < length; d++)
        {
            LineMath.EvaluateSplineAtDistance(line.splinePoints, d, out var position, out _, out _, 16);
            // Equal steps in distance must give equal steps in space, also within the bend.
            Assert.Equal(1, Vector3.Distance(before, position), 0.1f);
            before = position;
        }
        Assert.False(LineMath.EvaluateSplineAtDistance(line.splinePoints[..5], 0, out _, out _, out _, 16));
    }

    [Fact]
    public void Square_corners_are_cut_and_gentle_ones_stay()
    {
        List<Vector3> line = [new(0, 0, 0), new(0, 0, 20), new(20, 0, 20), new(40, 0, 25)];
        // The right angle at (0, 20) is replaced by points 8 before and 8 after it. The turn of
        // about 14 degrees at (20, 20) is left alone.
        Assert.Equal(
            [new(0, 0, 0), new(0, 0, 12), new(8, 0, 20), new(20, 0, 20), new(40, 0, 25)],
            Smoothing.InterpolateCorners(line, 0.25f, 8));
    }

    /// <summary>
    /// All these methods get a line that runs ten metres north and then ten metres east. As a ring it also has a long third side.
    /// </summary>
    public static TheoryData<string, Func<List<Vector3>, IEnumerable<Vector3>>, Vector2[]> Smoothed => new()
    {
        { "corner cut", line => Smoothing.ChaukinSmooth(line, 0), [new(0, 0), new(0, 7.5f), new(7.5f, 10), new(10, 10)] },
        { "short sides of a ring cut", line => Smoothing.SmoothPolygon(line, 1, maxEdgeLength: 12),
            [new(0, 2.5f), new(0, 7.5f), new(2.5f, 10), new(7.5f, 10), new(10, 10), new(0, 0)] },
        { "close points averaged", line => Smoothing.AverageClosePoints(line, 11), [new(0, 0), new(0, 5), new(10, 10)] },
        { "points near the ends", line => Smoothing.SmoothLine([.. line], 1),
            [new(0, 0), new(0, 1), new(0, 9), new(0, 10), new(0, 10), new(1, 10), new(9, 10), new(10, 10)] },
        { "ends made longer", Lengthen, [new(0, 0), new(-1.77f, 12.35f), new(10, 10)] },
    };

    /// <summary>
    /// EnsureEndsegmentSpacing changes the list in place, so this wrapper hands the list back for
    /// the table. The middle point first moves to (0, 12), 12 from the start, and then away from
    /// (10, 10) until it is 12 from there too, at about (-1.77, 12.35).
    /// </summary>
    static List<Vector3> Lengthen(List<Vector3> line)
    {
        Smoothing.EnsureEndsegmentSpacing(line, 12);
        return line;
    }

    [Theory]
    [MemberData(nameof(Smoothed))]
    public void A_line_is_smoothed_in_several_ways(string method, Func<List<Vector3>, IEnumerable<Vector3>> smooth, Vector2[] expected)
    {
        // Each method gets a new list, because some of them change it.
        Vector2[] points = [.. smooth([new(0, 0, 0), new(0, 0, 10), new(10, 0, 10)]).Select(point => new Vector2(point.X, point.Z))];
        Assert.True(points.Length == expected.Length && points.Zip(expected).All(pair => Vector2.Distance(pair.First, pair.Second) < 0.01f),
            $"{method}: {string.Join(' ', points)}");
    }

    [Fact]
    public void Points_on_a_straight_line_or_close_to_others_are_removed()
    {
        Vector3[] line = [new(0, 0, 0), new(0, 0, 10), new(0, 0, 20), new(0, 0, 21), new(10, 0, 21)];
        // Only the corner at index 3 and the two ends matter for the shape.
        Assert.Equal([line[0], line[3], line[4]], LineMath.StraightenLine(line, 0.99f));
        // Point 2 is 1 away from the corner, closer than 2, and goes. The corner itself must stay.
        Assert.Equal([line[0], line[1], line[3], line[4]], LineMath.FilterConsecutiveClosePoints(line, 2, 0.99f));
    }

    [Fact]
    public void A_ring_knows_where_it_crosses_itself_and_in_which_direction_it_runs()
    {
        Vector3[] bow = [new(0, 0, 0), new(10, 0, 10), new(10, 0, 0), new(0, 0, 10)];
        // The remainder joins the last point to the first, which closes the ring.
        Edge[] edges = [.. bow.Select((point, i) => new Edge(point, bow[(i + 1) % bow.Length]))];
        Assert.Equal([new(5, 0, 5)], LineMath.FindSelfIntersections(edges, out var one, out var other));
        // Only the diagonals 0 and 2 cross. Neighbours that share a corner must not be reported.
        Assert.Equal((0, 2), (Assert.Single(one), Assert.Single(other)));
        // Edges 1 and 3 both run along z and measure 20 together, more than either diagonal with
        // 14.1.
        Assert.Equal(90, PolygonExtensions.EdgesDominantAngle([.. edges]));

        var isCrossed = new bool[4];
        // The probe ends at x = 4, before the diagonals at x = 5, so it crosses only the closing
        // edge at x = 0.
        PolygonExtensions.EdgeListCrossCheck([.. edges], [new Edge(new(-1, 0, 5), new(4, 0, 5))], ref isCrossed);
        Assert.Equal([false, false, false, true], isCrossed);
    }

    [Theory, InlineData(0), InlineData(0.001f), InlineData(1)]
    public void The_sides_of_a_street_that_doubles_back_stay_beside_it(float aside)
    {
        var street = Street(0, 0, 0, 20, aside, 5);
        PolygonExtensions.GetOffsetEdgeList(
            street.featureWorldPoints,
            street.edges,
            out _,
            out _,
            out var right,
            out var left,
            3.5f,
            maxMiterScale: 1.3f);
        // A mitre grows without limit as the turn becomes sharper. The limit holds it at 3.5 * 1.3
        // = 4.55 from the turning point.
        Assert.All([right[1], left[1]], side => Assert.InRange(Vector3.Distance(side, new(0, 0, 20)), 0, 4.6f));
    }

    [Fact]
    public void A_small_outline_four_tiles_from_the_origin_still_runs_clockwise()
    {
        // Products of such coordinates are around 81 million, where neighbouring floats are 8
        // apart. An area of 6 would be lost if they were summed directly. The odd step varies the
        // rounding.
        for (var x = 9000f; x < 9100; x += 0.597f)
        {
            Vector3[] shed = [new(x, 0, x), new(x, 0, x + 2), new(x + 3, 0, x + 2), new(x + 3, 0, x)];
            Assert.Equal(-6, PolygonExtensions.SignedAreaXZ(shed), 0.01f);
        }
    }
}
