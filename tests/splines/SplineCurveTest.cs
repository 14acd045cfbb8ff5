/*
 * Checks the geometry of the curve itself: lengths, tangent handles, frames, conversion between
 * world and spline positions, and the line drawn for a spline. Splines are built from a few
 * anchors with results that can be worked out by hand, and are then queried by time, by distance
 * or by position. After edits to segments, several tests call RebuildCache before they measure,
 * since lengths and sampled positions come from cached data. Only the drawing test needs a camera,
 * and no test here steps the host.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Splines;

public class SplineCurveTest : IDisposable
{
    readonly StreetSplines street = new();

    public void Dispose() => street.Dispose();

    [Fact]
    public void The_length_of_a_straight_spline_is_the_distance_of_its_ends()
    {
        var spline = street.AddStreet(new(5, 0, 5), new(5, 0, 105));
        Assert.Equal(100, spline.Length, 0.01f);
        // ZPosition is the distance from the start of the spline. The last segment has nothing
        // after it, so its length is 0.
        Assert.Equal((0f, 0f), (spline.GetSegmentAtIndex(0).ZPosition, spline.GetSegmentAtIndex(1).Length));
        Assert.Equal(100, spline.GetSegmentAtIndex(1).ZPosition, 0.01f);
        // The distance map holds shares of the length, not metres: it runs from exactly 0 to
        // exactly 1.
        Assert.Equal(
            (500, 500, 0f, 1f),
            (spline.PositionMapLocal.Length, spline.DistanceMap.Length, spline.DistanceMap[0], spline.DistanceMap[^1]));
    }

    [Fact]
    public void A_corner_is_smoothed_again_after_it_was_made_of_straight_lines()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 40), new(40, 0, 40));
        var corner = spline.GetSegmentAtIndex(1);
        corner.SetBrokenPosition(ControlHandle.TANGENT_A, new(-9, 0, 40), Space.World);
        corner.ApplyAutoSmooth();
        // The street arrives along +z and leaves along +x, so a smoothed corner points halfway
        // between them, whatever the broken handle was set to before.
        Assert.InRange(Vector3.Distance(corner.GetDirection(Space.World), Vector3.Normalize(new(1, 0, 1))), 0, 0.01f);
        spline.RebuildCache();
        var length = spline.Length;
        // One point is kept besides the length, because a curve of another shape could have the
        // same length.
        var before = spline.GetPosition(0.4f);
        var bounds = spline.CalculateSplineBounds();
        for (var time = 0f; time <= 1; time += 0.01f)
            Assert.True(bounds.Contains(spline.GetPosition(time)));

        Become(InterpolationType.LINE);
        // As straight lines the two sides measure 40 + 40.
        Assert.Equal(80, spline.Length, 0.2f);
        Become(InterpolationType.SPLINE);
        Assert.Equal(length, spline.Length, 0.1f);
        Assert.InRange(Vector3.Distance(before, spline.GetPosition(0.4f)), 0, 0.1f);

        void Become(InterpolationType type)
        {
            for (var i = 0; i < 3; i++)
                spline.GetSegmentAtIndex(i).SetInterpolationType(type);
            for (var i = 0; i < 3; i++)
                spline.RebuildCache(); // neighbouring lines need a few updates to settle
        }
    }

    [Fact]
    public void The_other_handle_mirrors_the_one_that_is_moved_or_only_its_direction()
    {
        var corner = street.AddStreet(new(0, 0, 0), new(0, 0, 40), new(40, 0, 40)).GetSegmentAtIndex(1);
        corner.SetMirroredPosition(ControlHandle.TANGENT_A, new(10, 0, 40), Space.World);
        // Mirroring puts the handle as far beyond the anchor at (0, 0, 40) as the other is before
        // it: x = 10 becomes -10.
        Assert.Equal(new(-10, 0, 40), corner.GetPosition(ControlHandle.TANGENT_B, Space.World));
        corner.SetContinuousPosition(ControlHandle.TANGENT_A, new(0, 0, 45), Space.World);
        // Here only the direction follows. The handle keeps the distance of 10 that the mirroring
        // gave it, although the moved one is just 5 away, and so lands at 40 - 10 = 30.
        Assert.Equal(new(0, 0, 30), corner.GetPosition(ControlHandle.TANGENT_B, Space.World));
    }

    [Fact]
    public void Equal_shares_of_the_length_are_equal_distances_on_a_bend()
    {
        // The anchors are about 10, 92 and 100 apart, so equal steps in time would cover very
        // unequal distances.
        var spline = street.AddStreet(new(0, 0, 0), new(10, 0, 0), new(80, 0, 60), new(90, 0, 160));
        var last = spline.GetPosition(0);
        for (var i = 1; i <= 200; i++)
        {
            // GetPosition expects a time; FixedTimeToTime turns a share of the length into one. At
            // 200 steps a chord is close enough to the arc for a tolerance of 0.02.
            var next = spline.GetPosition(spline.FixedTimeToTime(i / 200f));
            Assert.Equal(spline.Length / 200, Vector3.Distance(last, next), 0.02f);
            last = next;
        }
    }

    [Fact]
    public void The_frames_of_a_segment_end_with_the_rotation_of_the_next()
    {
        var spline = street.Scene.Create("Twisted").Add<Spline>();
        var tilted = Rotations.Euler(0, 0, 70);
        spline.AddSegment(new Segment(spline, Vector3.Zero, 5, 5, Quaternion.Identity, Space.World));
        // The second anchor is also shifted sideways and upwards, so the frame has to turn along a
        // curve and not just roll on a straight line.
        spline.AddSegment(new Segment(spline, new Vector3(4, 3, 30), 5, 5, tilted, Space.World));
        spline.RebuildCache();

        var frame = new Vector3[3];
        spline.GetNormalNonAlloc(frame, 1, Space.World);
        // Index 1 of the frame is its up vector. It must match the tilted rotation at time 1 and
        // still be plain up at time 0.
        Assert.True(Vector3.Distance(frame[1], Vector3.Transform(Vector3.UnitY, tilted)) < 0.05f, $"up is {frame[1]}");
        spline.GetNormalNonAlloc(frame, 0, Space.World);
        Assert.True(Vector3.Distance(frame[1], Vector3.UnitY) < 0.01f);
    }

    [Theory]
    [InlineData(-15, -15)]
    [InlineData(-3, 5)]
    [InlineData(15, 15)]
    public void With_any_contrast_every_point_has_a_position(float from, float to)
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 50));
        spline.GetSegmentAtIndex(0).Contrast = from;
        spline.GetSegmentAtIndex(1).Contrast = to;
        // With a turn between the ends and a point off the centre line, the rotation affects the
        // position, so a bad contrast result would show.
        spline.GetSegmentAtIndex(1).ZRotation = 90;
        spline.RebuildCache();
        // Both ends are included. LengthSquared is NaN or infinite as soon as one component is, so
        // one check covers all three.
        for (var z = 0; z <= 50; z += 5)
            Assert.True(float.IsFinite(spline.SplinePositionToWorldPosition(new Vector3(1, 1, z)).LengthSquared()), $"at {z} m");
    }

    [Theory]
    [InlineData(3, 0, 23, 23)]
    [InlineData(-2, 1, -4, -4)]
    public void Points_beyond_the_ends_lie_on_the_straight_continuation(float x, float y, float z, float expectedZ)
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 20));
        // Distances may go past the ends: 23 on a spline of 20, or -4 before its start. The
        // offsets to the side and upwards stay as they are.
        var place = spline.WorldPositionToSplinePosition(new Vector3(x, y, z), 8, 20, canExtend: true);
        Assert.True(Vector3.Distance(place, new Vector3(x, y, expectedZ)) < 0.02f, $"{place}");
        // The way back has to return the same point, so both conversions must extend the ends
        // alike.
        Assert.True(Vector3.Distance(spline.SplinePositionToWorldPosition(place), new Vector3(x, y, z)) < 0.02f);
    }

    [Fact]
    public void Segments_keep_their_world_position_when_they_change_splines()
    {
        var a = street.AddStreet(new(0, 0, 0), new(0, 0, 20));
        var b = street.AddStreet(new(50, 0, 0), new(50, 0, 20));
        b.Transform.Place(new Vector3(7, 2, 1), Rotations.Yaw(40));
        // Moved, turned and scaled, so a segment that merely kept its local position would jump in
        // the world.
        b.Transform.LocalScale = new Vector3(2);
        var moved = a.GetSegmentAtIndex(1);
        var handle = moved.GetPosition(ControlHandle.TANGENT_B, Space.World);
        b.AddSegment(moved);
        Assert.True(Vector3.Distance(new Vector3(0, 0, 20), moved.GetPosition(ControlHandle.ANCHOR, Space.World)) < 1e-3f);
        Assert.True(Vector3.Distance(handle, moved.GetPosition(ControlHandle.TANGENT_B, Space.World)) < 1e-3f);
        // The segment is appended after the two that the spline already had.
        Assert.Equal(2, moved.IndexInSpline);
    }

    [Fact]
    public void A_spline_is_drawn_with_more_points_where_it_bends()
    {
        // The ribbon's width depends on the distance to the camera, so a camera has to exist
        // before the line is switched on.
        street.Scene.Create("Eye").Add<Camera>(c => c.Transform.Position = new Vector3(0, 40, 0));
        var straight = street.AddStreet(new(0, 0, 0), new(0, 0, 60));
        var bent = street.AddStreet(new(0, 0, 0), new(30, 0, 30), new(0, 0, 60));
        foreach (var spline in (Spline[])[straight, bent])
        {
            spline.line.RenderInGame = true;
            Assert.True(spline.Get<LineRenderer>()!.Mesh!.Positions.Length > 0);
            Assert.All(spline.line.LinePoints, p => Assert.True(Vector3.Distance(p, spline.GetNearestPoint(p)) < 0.5f));
        }
        var ribbon = straight.Get<LineRenderer>()!;
        var given = new Material(Shaders.Unlit) { Name = "Given" };
        // The ribbon has two vertices for each line point, at 2 * point and 2 * point + 1.
        float WidthAt(int point) => Vector3.Distance(ribbon.Mesh!.Positions[2 * point], ribbon.Mesh.Positions[2 * point + 1]);
        // The width grows with the distance to keep its size on screen. The camera is 40 above the
        // start and about 72.1 from the end, a ratio of about 1.8.
        Assert.Equal(Vector3.Distance(new(0, 40, 0), new(0, 0, 60)) / 40, WidthAt(2) / WidthAt(0), 0.01f);
        straight.line.RenderMaterial = given;
        // Another setting is changed after the material to show that the given one is kept. The
        // comparison by name would also accept a copy of it.
        straight.line.Occluded = false;
        Assert.Equal("Given", ribbon.Material!.Name);
        Assert.Equal(3, straight.line.LinePoints.Count);
        Assert.True(bent.line.LinePoints.Count > 6);
    }

    /// <summary>A road must keep its upper side up.</summary>
    [Fact]
    public void Only_a_spline_with_continuous_frames_turns_its_riders_upside_down_in_a_loop()
    {
        // Segment 3 at height 10 is the top of the loop, where the rider is placed. The last two
        // anchors are shifted to x = 2, so the way out passes beside the way in.
        var spline = street.AddStreet(
            new(0, 0, -20), new(0, 0, 0), new(0, 5, 5), new(0, 10, 0), new(0, 5, -5), new(2, 0, 0), new(2, 0, 20));
        var rider = spline.CreateFollower(
            street.Scene.Create("Rider"),
            new(0, 0, spline.GetSegmentAtIndex(3).ZPosition),
            Quaternion.Identity);
        spline.DeformSplineObjectsNow();
        // At the top the direction of travel is reversed, yet the default type keeps the up vector
        // at +1.
        Assert.Equal(1, rider.Transform.Up.Y, 0.02f);

        spline.splineType = SplineType.DYNAMIC;
        // The test changes both the spline type and the flag of every segment before it bends
        // again; the up vector is then carried around the loop and ends at -1.
        for (var i = 0; i < spline.SegmentCount; i++)
            spline.GetSegmentAtIndex(i).IsStatic = false;
        spline.DeformSplineObjectsNow();
        Assert.Equal(-1, rider.Transform.Up.Y, 0.02f);
    }
}
