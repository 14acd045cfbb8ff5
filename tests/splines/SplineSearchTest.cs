/*
 * Tests the questions that splines and their helpers answer: which objects are near, which links a
 * movement passes, which street lies at a point or under a ray, and how pieces are snapped, bent
 * or placed. The tests build streets through StreetSplines, put one query and compare the answer
 * with distances worked out from the anchors. Fork gives the link tests their common layout, and
 * Car puts named followers on it. xUnit creates the class anew for each test, so the host in
 * street is not shared between them.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Splines;

public sealed class SplineSearchTest : IDisposable
{
    readonly StreetSplines street = new();

    public void Dispose() => street.Dispose();

    /// <summary>
    /// In spline space z is the distance from the start and x the offset to the side, so z 15 on
    /// the side street is 15 m after the corner.
    /// </summary>
    SplineObject Car(Spline spline, string name, float z, float x = 0)
    {
        var o = street.Scene.Create(name);
        return spline.CreateFollower(o, new Vector3(x, 0, z), Quaternion.Identity);
    }

    /// <summary>A side street leaves the main street 60 m from its start.</summary>
    (Spline Main, Spline Side) Fork()
    {
        var main = street.AddStreet(new(0, 0, 0), new(0, 0, 60), new(0, 0, 100));
        var side = street.AddStreet(new(0, 0, 60), new(50, 0, 60));
        main.GetSegmentAtIndex(1).AddSegmentLink(side.GetSegmentAtIndex(0));
        return (main, side);
    }

    /// <summary>
    /// Distances count from z 30: behind is 30 - 25 = 5, near 10, far 50, and round the corner 30
    /// to the fork plus 15 on the side street. near drops out where the same x is needed, because
    /// it stands 0.5 to the side. With the link flag the search turns off at the fork, so far, 20 m
    /// past it, is missing.
    /// </summary>
    [Theory]
    [InlineData(SplineSearchResultFlags.NONE, "level 0")]
    [InlineData(SplineSearchResultFlags.SEARCH_FORWARD, "level 0, near 10, far 50")]
    [InlineData(SplineSearchResultFlags.SEARCH_FORWARD | SplineSearchResultFlags.NEED_SAME_X_POSITION, "level 0, far 50")]
    [InlineData(SplineSearchResultFlags.SEARCH_BACKWARD, "level 0, behind 5")]
    [InlineData(
        SplineSearchResultFlags.SEARCH_FORWARD | SplineSearchResultFlags.SEARCH_CLOSEST_LINK_FORWARD,
        "level 0, near 10, round the corner 45")]
    public void The_nearest_vehicles_are_found_along_the_street_and_round_the_corner(SplineSearchResultFlags where, string expected)
    {
        var (main, side) = Fork();
        Car(main, "behind", 25);
        Car(main, "level", 30);
        Car(main, "near", 40, x: 0.5f);
        Car(main, "far", 80);
        Car(side, "round the corner", 15);
        var found = new List<SplineSearchResult>();
        main.DistanceToClosestSplineObjectNonAlloc(
            found,
            new(0, 0, 30),
            3,
            where,
            includeNestedSplineObjects: false,
            includeIgnoredLinks: false);
        Assert.Equal(expected, string.Join(", ", found.Select(f => $"{f.target.Object.Name} {MathF.Round(f.distanceFromSplinePoint)}")));
    }

    [Fact]
    public void The_distance_round_a_corner_is_measured_along_both_streets()
    {
        var (main, side) = Fork();
        Car(side, "behind the fork", 3);
        var found = new List<SplineSearchResult>();
        Search(main, new(0, 0, 65), SplineSearchResultFlags.SEARCH_BACKWARD);
        // Back from 65 to the fork at 60 is 5 m, and the car stands 3 m along the side street,
        // which makes 8.
        Assert.Equal((5, 8), (MathF.Round(found[0].distanceFromLink), MathF.Round(found[0].distanceFromSplinePoint)));

        // The side street is longer than the ring from which it leaves, and is not closed itself.
        var ring = street.AddStreet(new(0, 0, 0), new(0, 0, 30), new(30, 0, 30), new(30, 0, 0));
        ring.SetLoop(true, modifySegments: true);
        ring.RebuildCache();
        var far = street.AddStreet(new(0, 0, 30), new(-400, 0, 30));
        ring.GetSegmentAtIndex(1).AddSegmentLink(far.GetSegmentAtIndex(0));
        Car(far, "far away", 180);
        found.Clear();
        Search(ring, new(0, 0, 10), SplineSearchResultFlags.SEARCH_FORWARD);
        // The anchors round the ring are 120 m apart in total. Without the way to the link the
        // full 180 must remain, which a position wrapped to the ring's length would not give.
        Assert.Equal(180, found[0].distanceFromSplinePoint - found[0].distanceFromLink, 0.5f);

        void Search(Spline spline, Vector3 from, SplineSearchResultFlags direction) => spline.DistanceToClosestSplineObjectNonAlloc(
            found,
            from,
            3,
            direction | SplineSearchResultFlags.SEARCH_CLOSEST_LINK_FORWARD,
            includeNestedSplineObjects: false,
            includeIgnoredLinks: false);
    }

    /// <summary>
    /// Passing the fork at 60 in either direction yields two links, the main street's own segment
    /// and that of the side street; SKIP_SELF leaves out the main street's. Stopping exactly on 60
    /// already counts, while 62 to 70 has no fork in between.
    /// </summary>
    [Theory]
    [InlineData(58, 62, LinkFlags.NONE, 2)]
    [InlineData(62, 58, LinkFlags.NONE, 2)]
    [InlineData(58, 60, LinkFlags.SKIP_SELF, 1)]
    [InlineData(58, 62, LinkFlags.SKIP_SELF | LinkFlags.SKIP_FIRST, 0)]
    [InlineData(62, 70, LinkFlags.NONE, 0)]
    public void An_object_that_passes_a_fork_can_turn_off(float from, float to, LinkFlags flags, int expected)
    {
        var (main, side) = Fork();
        var links = new List<Segment>();
        main.FindLinkCrossingsNonAlloc(links, new(0, 0, to), new(0, 0, from), flags, out var passed);
        Assert.Equal(expected, links.Count);
        // The z on the side street is what the movement has left beyond the fork: 62 - 60 = 2, 0
        // for a stop on the fork, and -2 for the way back to 58. Cases without that link skip the
        // check.
        if (links.Find(side.ContainsSegment) is { } turn)
            Assert.Equal(to - 60, main.CalculateLinkCrossingZPosition(new(0, 0, to), passed!, turn), 1e-3f);
    }

    [Fact]
    public void A_copy_without_an_object_can_turn_off_at_a_fork()
    {
        var (main, side) = Fork();
        var car = main.CreateSplineInstance(
            StreetSplines.Strip(),
            new Material(Shaders.Lit),
            new(0, 0, 58),
            Quaternion.Identity,
            Vector3.One);
        for (var frame = 0; frame < 2; frame++)
            street.Host.Step(0.02f);
        var links = new List<Segment>();
        Assert.False(car.TryFindLinkCrossings(links, new(0, 0, 59), new(0, 0, 58)));
        Assert.True(car.TryFindLinkCrossings(links, new(0, 0, 62), new(0, 0, 58)));
        Assert.Equal([main, side], links.Select(link => link.SplineParent));

        // Without the side link the same movement reports nothing, so the main street's own
        // segment is no crossing by itself.
        main.GetSegmentAtIndex(1).RemoveSegmentLink(side.GetSegmentAtIndex(0));
        Assert.False(car.TryFindLinkCrossings(links, new(0, 0, 62), new(0, 0, 58)));
    }

    [Fact]
    public void The_nearest_points_of_two_streets_are_found()
    {
        var main = street.AddStreet(new(0, 0, 0), new(0, 0, 100));
        var slanted = street.AddStreet(new(5, 0, 80), new(60, 0, 20));
        // The slanted street starts at x 5 and leads away from the main street at x 0, so its
        // start is the closest point.
        var nearest = main.GetNearestPoints(slanted, 8, 5);
        Assert.Equal((new(0, 0, 80), new(5, 0, 80)), (Rounded(nearest.pointA), Rounded(nearest.pointB)));
    }

    [Fact]
    public void A_street_is_selected_by_a_point_beside_it_or_a_ray_from_above()
    {
        var straight = street.AddStreet(new(0, 0, 0), new(0, 0, 100));
        var bent = street.AddStreet(new(50, 0, 0), new(60, 0, 50), new(50, 0, 100));
        HashSet<Spline> streets = [bent, straight];
        Assert.Same(straight, SplineUtility.GetNearestSpline(new(3, 0, 30), streets, 5, out var time, out var place));
        Assert.Equal((0.3f, new(0, 0, 30)), (MathF.Round(time, 2), Rounded(place)));
        Assert.Equal(
            0.3f,
            SplineUtilityNative.GetNearestTime(straight.PositionMapLocal, 100, false, new(3, 0, 30), 8, 20, ignoreYAxel: false),
            0.01f);
        Assert.Null(SplineUtility.GetNearestSpline(new(20, 0, 30), streets, 5, out _, out _));
        // The bent street passes z 50 at x 60, so the ray comes down 5 m beside the curve and
        // still selects it. It is within the x range of 50 to 60 that the street covers; x 30 is
        // not.
        Assert.Same(bent, SplineUtility.GetIntersectingSpline(new Ray(new(55, 40, 50), -Vector3.UnitY), streets));
        Assert.Null(SplineUtility.GetIntersectingSpline(new Ray(new(30, 40, 50), -Vector3.UnitY), streets));
    }

    /// <summary>Both segments start at the same point. The second one leads to the right.</summary>
    [Fact]
    public void Segments_at_one_point_are_placed_in_the_direction_of_the_first()
    {
        var (main, side) = Fork();
        var through = main.GetSegmentAtIndex(1);
        var turn = side.GetSegmentAtIndex(0);
        // Before the call the tangents of through lie 20 m from the anchor along z, and those of
        // turn 16.7 m along x. Equal positions mean that both direction and length agree.
        SplineUtility.AlignTangents([through, turn]);
        foreach (var handle in (ControlHandle[])[ControlHandle.TANGENT_A, ControlHandle.TANGENT_B])
            Assert.Equal(Rounded(through.GetPosition(handle, Space.World)), Rounded(turn.GetPosition(handle, Space.World)));
    }

    /// <summary>The second line crosses above the first, five metres from its start.</summary>
    [Theory]
    [InlineData(-1, 0, false, 5)]
    [InlineData(-1, 3, false, 3)]
    [InlineData(1, 0, true, 0)]
    public void The_nearest_point_of_two_lines_is_at_their_crossing_or_at_an_end(
        float direction,
        float maxLength,
        bool noBackwards,
        float expected) =>
        Assert.Equal(new(expected, 0, 0), Rounded(LineUtility.GetNearestPointOnLineFromLine(
            Vector3.Zero, new(direction, 0, 0), new(5, 2, 0), Vector3.UnitZ, maxLength, noBackwards)));

    static Vector3 Rounded(Vector3 p) => new(MathF.Round(p.X, 1), MathF.Round(p.Y, 1), MathF.Round(p.Z, 1));

    /// <summary>
    /// The strip is 12 m long. At 20 it covers 14 to 26, where the street is straight, and at 500
    /// it lies beyond the end, so following is enough. At 70 the street turns, and with a snap
    /// distance the piece may be stretched even on the straight part.
    /// </summary>
    [Theory]
    [InlineData(20, 0, SplineObjectType.FOLLOWER)]
    [InlineData(70, 0, SplineObjectType.DEFORMATION)]
    [InlineData(500, 0, SplineObjectType.FOLLOWER)]
    [InlineData(20, 5, SplineObjectType.DEFORMATION)]
    public void A_piece_is_only_bent_where_that_changes_it(float z, float snap, SplineObjectType expected)
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 20), new(0, 0, 40), new(0, 0, 60), new(30, 0, 80));
        var piece = spline.CreateDeformation(street.Piece(StreetSplines.Strip()), new(0, 0, z), Quaternion.Identity);
        if (snap > 0)
            piece.SnapSettings = new SnapSettings(SnapMode.SPLINE_POINT) { endSnapDistance = snap };
        Assert.Equal(expected, SplineObjectUtility.GetAutoType(piece));
    }

    [Fact]
    public void A_piece_reaches_the_nearest_anchor_that_allows_snapping()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 21), new(0, 0, 25), new(0, 0, 60));
        var piece = spline.CreateDeformation(street.Piece(StreetSplines.Strip()), new(0, 0, 16), Quaternion.Identity);
        // The piece covers 10 to 22, so its end can reach the anchors at 21 and 25, which are 1 m
        // and 3 m away. The nearer one wins until its segment ignores snapping. A start distance
        // of 0 leaves the start where it is.
        piece.SnapSettings = new SnapSettings(SnapMode.CONTROL_POINTS) { startSnapDistance = 0, endSnapDistance = 5 };
        Assert.Equal(21, EndAfterFrame(), 0.01f);
        spline.GetSegmentAtIndex(1).IgnoreSnapping = true;
        Assert.Equal(25, EndAfterFrame(), 0.01f);

        float EndAfterFrame()
        {
            street.Host.Step(0.02f);
            return StreetSplines.WorldVertices(piece.Object).Max(vertex => vertex.Z);
        }
    }

    [Fact]
    public void A_street_is_placed_on_the_hill_below_it_and_not_on_vehicles()
    {
        var spline = street.AddStreet(new(0, 30, 0), new(0, 30, 40));
        var hill = street.Scene.Create("Hill");
        hill.Add<BoxCollider>(c => c.Size = new(100, 2, 200));
        hill.Transform.Place(Vector3.Zero, Rotations.Euler(-10, 0, 0));
        // The car hangs between the street at y 30 and the hill, right below the start. If the
        // projection stopped at it, the start would land at 12, on top of the 4 m cube.
        var car = Car(spline, "car", 0).Object;
        car.Transform.Position = new(0, 10, 0);
        car.Add<BoxCollider>(c => c.Size = new(4));
        // No frame runs in this test, so the colliders are brought into the physics world by hand
        // before the projection.
        PhysicsWorld.Of(street.Host).Sync();
        spline.ProjectSegmentsToSurface();
        var start = spline.GetSegmentAtIndex(0).GetPosition(ControlHandle.ANCHOR, Space.World);
        var end = spline.GetSegmentAtIndex(1).GetPosition(ControlHandle.ANCHOR, Space.World);
        // The top of the 2 m thick box is 1 / cos 10° = 1.015 above its centre at z 0, and rises
        // by 40 * tan 10° = 7.05 up to z 40.
        Assert.Equal((1.02f, 1.02f + 40 * MathF.Tan(Rotations.Radians(10))), (start.Y, end.Y), Near);
        Assert.Equal(10, Rotations.Degrees(MathF.Asin(spline.GetSegmentAtIndex(0).GetDirection(Space.World).Y)), 0.1f);
    }

    static bool Near((float, float) a, (float, float) b) => MathF.Abs(a.Item1 - b.Item1) < 0.02f && MathF.Abs(a.Item2 - b.Item2) < 0.02f;

    [Fact]
    public void A_segment_is_drawn_with_more_lines_if_it_is_near_or_strongly_bent()
    {
        var eye = street.Scene.Create("Eye").Add<Camera>();
        // Counts the lines of the first segment only. A third anchor lies outside it, but turns
        // the handles at the second one and so bends the measured part.
        int Pieces(params Vector3[] anchors)
        {
            var spline = street.AddStreet(anchors);
            return SplineUtility.GetSegmentLinesCount(
                spline.GetSegmentAtIndex(0),
                spline.GetSegmentAtIndex(1),
                eye,
                skipFrustumCheck: false);
        }
        Assert.Equal(1, Pieces(new(0, 0, 20), new(0, 0, 50)));
        Assert.Equal(0, Pieces(new(0, 0, -20), new(0, 0, -50)));
        var near = Pieces(new(0, 0, 20), new(10, 0, 50), new(60, 0, 50));
        var far = Pieces(new(0, 0, 820), new(10, 0, 850), new(60, 0, 850));
        Assert.True(near > far && far > 1, $"{near} near, {far} far");
    }

    [Fact]
    public void A_selected_handle_leads_to_its_segment_and_a_selected_object_to_its_street()
    {
        foreach (var handle in (ControlHandle[])[ControlHandle.ANCHOR, ControlHandle.TANGENT_A, ControlHandle.TANGENT_B])
        {
            var id = SplineUtility.SegmentIndexToControlPointId(2, handle);
            Assert.Equal((2, handle), (SplineUtility.ControlPointIdToSegmentIndex(id), SplineUtility.GetControlHandleType(id)));
        }

        var (main, side) = Fork();
        side.Transform.SetParent(main.Transform);
        var mirror = street.Scene.Create("Mirror", Car(side, "car", 10).Object);
        // The climb from mirror passes the car and stops at side, the nearest street, not at main,
        // under which side is placed.
        Assert.Same(side, SplineUtility.TryFindSpline(mirror.Transform));
        Assert.Same(main, SplineUtility.TryGetParentSpline(side));
        Assert.Null(SplineUtility.TryGetParentSpline(main));
    }
}
