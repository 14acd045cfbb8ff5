/*
 * Tests that a spline keeps its course and its connections while it is edited. The tests on one
 * street sample the curve or read its segments, make an edit such as reversing, splitting or
 * closing, and compare with the state before; the cache is rebuilt before the curve is sampled
 * again. The later tests tie separate streets together by links or a SplineConnector, move one
 * partner and step the host, since linked ends are brought into place during a frame. Both kinds
 * build their streets through the StreetSplines host, which Dispose ends.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Splines;

public class SplineShapeTest : IDisposable
{
    readonly StreetSplines street = new();

    public void Dispose() => street.Dispose();

    /// <summary>
    /// The course has no symmetry, so reading it from the other end gives different samples. Closed
    /// into a ring it has five segments, the last on top of the first.
    /// </summary>
    static readonly Vector3[] bend = [new(0, 0, 0), new(10, 0, 30), new(50, 0, 40), new(80, 0, 10)];

    /// <summary>
    /// Takes 21 points at the fixed times 0, 0.05 and so on up to 1, both ends included. Each is
    /// converted to the time that GetPosition expects, which keeps the samples comparable when an
    /// edit changes the number of segments.
    /// </summary>
    static Vector3[] Samples(Spline spline) =>
        [.. Enumerable.Range(0, 21).Select(i => spline.GetPosition(spline.FixedTimeToTime(i / 20f)))];

    static void AssertSameCourse(Vector3[] expected, Vector3[] actual)
    {
        for (var i = 0; i < expected.Length; i++)
            Assert.True(Vector3.Distance(expected[i], actual[i]) < 0.1f, $"sample {i}: {expected[i]} became {actual[i]}");
    }

    [Fact]
    public void A_ring_stays_closed_when_it_is_moved_to_its_centre()
    {
        var spline = street.AddStreet(bend);
        spline.SetLoop(true, modifySegments: true);
        // SetLoop changes the segments after AddStreet has built the cache, so it is built again
        // before sampling.
        spline.RebuildCache();
        var before = Samples(spline);
        spline.TransformToCenter(out _);
        spline.RebuildCache();
        AssertSameCourse(before, Samples(spline));
    }

    [Theory]
    [InlineData("cut at a point")]
    [InlineData("reversed twice")]
    [InlineData("moved to its centre")]
    [InlineData("split and joined")]
    [InlineData("sliced whole")]
    [InlineData("made straight and curved again")]
    public void The_curve_does_not_change_when_a_spline_is(string edit)
    {
        var spline = street.AddStreet(bend);
        var before = Samples(spline);
        switch (edit)
        {
            case "cut at a point":
                spline.CreateSegmentAutoSmooth(0.4f);
                break;
            case "reversed twice":
                spline.ReverseSegments();
                spline.RebuildCache();
                // One reversal must give the same points in the opposite order; the second one
                // restores the order that the comparison at the end expects.
                AssertSameCourse(before, [.. Samples(spline).Reverse()]);
                spline.ReverseSegments();
                break;
            case "moved to its centre":
                spline.TransformToCenter(out _);
                break;
            case "split and joined":
                var rest = street.Scene.Create("Rest").Add<Spline>();
                // The anchor at the cut ends up in both halves, so four segments become 3 and 2.
                // Both copies get the same contrast before they are joined again.
                spline.Split(rest, 2);
                spline.GetSegmentAtIndex(2).Contrast = 2;
                rest.GetSegmentAtIndex(0).Contrast = 2;
                Assert.Equal((3, 2), (spline.SegmentCount, rest.SegmentCount));
                spline.Join(rest, JoinType.END_TO_START);
                break;
            case "made straight and curved again":
                // SPLINE has to come last, because it must bring the old curve back. Time 0.5 is
                // the middle of the second of three spans, so as a line the street passes within
                // 0.2 m of the midpoint (30, 0, 35), and as a curve it does not.
                foreach (var type in (InterpolationType[])[InterpolationType.LINE, InterpolationType.SPLINE])
                {
                    for (var i = 0; i < spline.SegmentCount; i++)
                        spline.GetSegmentAtIndex(i).SetInterpolationType(type);
                    spline.RebuildCache();
                    var middle = Vector3.Distance(spline.GetPosition(0.5f), (bend[1] + bend[2]) / 2);
                    Assert.Equal(type == InterpolationType.LINE, middle < 0.2f);
                }
                break;
            case "sliced whole":
                // The slice from 0 to 1 is the whole spline. Its local segments can serve as world
                // ones, because AddStreet never moves the spline's object.
                spline = SplineUtility.Create(
                    street.Scene.Create("Slice"),
                    SplineUtility.CreateSlice(spline.NativeSegmentsLocal.ToArray(), 0, 1, 1e-3f),
                    Color.Clear,
                    Space.World);
                break;
        }
        spline.RebuildCache();
        AssertSameCourse(before, Samples(spline));
    }

    [Theory]
    [InlineData(0.25f, 0.75f)]
    [InlineData(0, 0.5f)]
    [InlineData(0.4f, 1)]
    public void A_slice_follows_the_curve_of_its_spline(float start, float end)
    {
        var spline = street.AddStreet(bend);
        var slice = SplineUtility.CreateSlice(spline.NativeSegmentsLocal.ToArray(), start, end, 1e-3f);
        Assert.True(Vector3.Distance(spline.GetPosition(start), slice[0].anchor) < 0.01f);
        Assert.True(Vector3.Distance(spline.GetPosition(end), slice[^1].anchor) < 0.01f);
        var middle = SplineUtilityNative.GetPosition([.. slice], 0.37f);
        // Times on the slice differ from those on the spline, so the point is checked by its
        // distance to the nearest point of the spline.
        Assert.True(Vector3.Distance(spline.GetNearestPointFixedTime(middle, out _, 16, 100), middle) < 0.05f);
    }

    [Fact]
    public void The_end_of_a_ring_follows_its_start()
    {
        var spline = street.AddStreet(bend);
        spline.SetLoop(true, modifySegments: true);
        // Closing adds a fifth segment in the place of the first. Edits to segment 0 must reach it
        // without a further call, yet the neighbour after segment 3 is segment 0 and not this
        // copy.
        Assert.Equal(5, spline.SegmentCount);
        spline.GetSegmentAtIndex(0).SetAnchorPosition(new Vector3(-20, 0, 5), Space.World);
        spline.GetSegmentAtIndex(0).Contrast = 4;
        var last = spline.GetSegmentAtIndex(4);
        Assert.Equal((new Vector3(-20, 0, 5), 4f), (last.GetPosition(ControlHandle.ANCHOR, Space.World), last.Contrast));
        Assert.Same(spline.GetSegmentAtIndex(0), spline.GetSegmentAtIndex(3).NextSegment);
    }

    [Theory]
    [InlineData("kinked")]
    [InlineData("turned")]
    [InlineData("directed")]
    [InlineData("moved by a connector")]
    [InlineData("made a line")]
    [InlineData("made the end and smoothed")]
    public void A_ring_stays_closed_when_its_start_is(string edit)
    {
        var spline = street.AddStreet(bend);
        var first = spline.GetSegmentAtIndex(0);
        // Broken before the loop is closed, so SetLoop itself has to carry the uneven tangents
        // over to the closing segment. The other edits meet a ring that is already closed.
        if (edit == "kinked")
            first.SetBrokenPosition(ControlHandle.TANGENT_B, new(9, 0, -9), Space.World);
        spline.SetLoop(true, modifySegments: true);
        if (edit == "turned")
            first.Rotate(new(0, 40, 0), Space.Self);
        if (edit == "directed")
            first.SetTangentDirection(Vector3.UnitX);
        if (edit == "moved by a connector")
        {
            var connector = street.Scene.Create("Connector").Add<SplineConnector>();
            connector.Transform.Place(new(-10, 0, 5), Rotations.Yaw(60));
            connector.AlignSegment(first);
        }
        if (edit == "made a line")
            first.SetInterpolationType(InterpolationType.LINE);
        if (edit == "made the end and smoothed")
        {
            // first still refers to the same segment, which the reversal has made the last one, so
            // its smoothing has to reach the start from the end.
            spline.ReverseSegments();
            first.ApplyAutoSmooth();
        }
        spline.RebuildCache();
        foreach (var handle in (ControlHandle[])[ControlHandle.ANCHOR, ControlHandle.TANGENT_A, ControlHandle.TANGENT_B])
        {
            var end = spline.GetSegmentAtIndex(4).GetPosition(handle, Space.World);
            var start = spline.GetSegmentAtIndex(0).GetPosition(handle, Space.World);
            Assert.True(Vector3.Distance(start, end) < 0.001f, $"{handle} at {end}");
        }
    }

    [Fact]
    public void A_spline_keeps_what_was_joined_to_it_when_the_other_one_is_destroyed()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 50));
        var other = street.AddStreet(new(0, 0, 0), new(40, 0, 10), new(80, 0, 0));
        // Moves the object's origin, so that local and world positions of the segments differ when
        // they pass to the other spline.
        other.TransformToCenter(out _);
        other.RebuildCache();
        spline.Join(other, JoinType.START_TO_START);
        other.Object.Destroy();
        street.Host.Step(0.02f);
        var start = spline.GetSegmentAtIndex(0);
        Assert.Same(spline, start.SplineParent);
        // Joined start to start, the far end of other at (80, 0, 0) becomes the start of the
        // whole.
        Assert.True(Vector3.Distance(new(80, 0, 0), start.GetPosition(ControlHandle.ANCHOR, Space.World)) < 0.01f);
    }

    [Fact]
    public void Splines_in_a_row_stay_linked_when_two_of_them_move_together()
    {
        Vector3[] ends = [new(0, 0, 0), new(0, 0, 50), new(0, 0, 100), new(0, 0, 150)];
        var row = Array.ConvertAll([0, 1, 2], (int i) => street.AddStreet(ends[i], ends[i + 1]));
        for (var i = 1; i < 3; i++)
            Assert.True(row[i].GetSegmentAtIndex(0).LinkToSegment(ends[i], forceLinkUnlinked: true));
        // The first frame settles the links; then both ends move within one frame. The second
        // street's start must follow the first while its own end pulls the third, so the starts
        // reach x 0, 5 and 5.
        street.Host.Step(0.02f);
        for (var i = 0; i < 2; i++)
            row[i].GetSegmentAtIndex(1).SetAnchorPosition(ends[i + 1] + new Vector3(5, 0, 0), Space.World);
        street.Host.Step(0.02f);
        Assert.Equal([0, 5, 5], row.Select(spline => MathF.Round(spline.GetPosition(0).X)));
    }

    [Fact]
    public void Linked_ends_follow_each_other_and_a_connector()
    {
        var a = street.AddStreet(new(0, 0, 0), new(0, 0, 50));
        var b = street.AddStreet(new(0, 0, 50), new(40, 0, 80));
        Assert.True(b.GetSegmentAtIndex(0).LinkToSegment(new Vector3(0, 0, 50), forceLinkUnlinked: true));
        street.Host.Step(0.02f);
        a.GetSegmentAtIndex(1).SetAnchorPosition(new Vector3(5, 0, 55), Space.World);
        street.Host.Step(0.02f);
        Assert.True(Vector3.Distance(new Vector3(5, 0, 55), b.GetPosition(0)) < 0.01f);

        var connector = street.Scene.Create("Connector").Add<SplineConnector>();
        connector.Transform.Place(new Vector3(10, 0, 0), Rotations.Yaw(90));
        Assert.True(a.GetSegmentAtIndex(0).LinkToConnector(Vector3.Zero));
        // The segment is aligned at once, without a frame. Yaw 90 turns the connector's forward
        // axis from z to x, and the segment must take that over.
        connector.AlignSegment(a.GetSegmentAtIndex(0));
        var anchor = a.GetSegmentAtIndex(0).GetPosition(ControlHandle.ANCHOR, Space.World);
        var ahead = a.GetSegmentAtIndex(0).GetDirection(Space.World);
        Assert.True(Vector3.Distance(new Vector3(10, 0, 0), anchor) < 0.01f && Vector3.Distance(Vector3.UnitX, ahead) < 0.01f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_end_that_is_linked_elsewhere_no_longer_follows_its_former_link(bool toConnector)
    {
        var former = street.AddStreet(new(0, 0, 0), new(0, 0, 50));
        var end = street.AddStreet(new(0, 0, 50), new(0, 0, 100)).GetSegmentAtIndex(0);
        Vector3 there = new(60, 0, 50);
        street.AddStreet(new(60, 0, 0), there);
        street.Scene.Create("Connector").Add<SplineConnector>().Transform.Position = there;
        Assert.True(end.LinkToSegment(new(0, 0, 50), forceLinkUnlinked: true));
        Assert.True(toConnector ? end.LinkToConnector(there) : end.LinkToSegment(there, forceLinkUnlinked: true));
        // If the link to former were still in force, the end would follow it to x 3 instead of
        // staying at x 60.
        former.GetSegmentAtIndex(1).SetAnchorPosition(new(3, 0, 50), Space.World);
        street.Host.Step(0.02f);
        Assert.Equal(there, end.GetPosition(ControlHandle.ANCHOR, Space.World));
    }

    [Fact]
    public void Ends_that_are_held_by_a_connector_follow_it_until_they_are_released()
    {
        var a = street.AddStreet(new(0, 0, 0), new(0, 0, 50));
        var b = street.AddStreet(new(40, 0, 80), new(0, 0, 50));
        var connector = street.Scene.Create("Connector").Add<SplineConnector>();
        connector.Transform.Position = new(0, 0, 50);
        Assert.Same(connector, SplineConnectorUtility.GetFirstConnectorAtPoint(new(0, 0, 51), HandleRegistry.GetSplineConnectorsUnsafe, 2));
        Segment[] ends = [a.GetSegmentAtIndex(1), b.GetSegmentAtIndex(1)];
        Assert.All(ends, end => Assert.True(end.LinkToConnector(new(0, 0, 50))));

        connector.Transform.Place(new(10, 0, 60), Rotations.Yaw(90));
        Assert.Equal([new(10, 0, 60), new(10, 0, 60)], PlacesAfterFrame());
        Assert.All(ends, end => Assert.True(Vector3.Distance(Vector3.UnitX, end.GetDirection(Space.World)) < 0.01f));

        // The offset belongs to one end and is added to the connector's place, so the other end
        // stays at y 0.
        ends[1].connectorPosOffset = new(0, 3, 0);
        Assert.Equal([new(10, 0, 60), new(10, 3, 60)], PlacesAfterFrame());

        ends[0].Unlink();
        connector.Transform.Position = new(20, 0, 60);
        Assert.Equal([new(10, 0, 60), new(20, 3, 60)], PlacesAfterFrame());

        var second = street.Scene.Create("Connector").Add<SplineConnector>();
        second.Transform.Position = new(50, 0, 60);
        // The offset outlives the change of connector, hence y 3 at the new place. Moving the old
        // connector afterwards must not pull the end back.
        Assert.True(ends[1].LinkToConnector(new(50, 0, 60)));
        street.Host.Step(0.02f);
        connector.Transform.Position = new(0, 0, 60);
        Assert.Equal([new(10, 0, 60), new(50, 3, 60)], PlacesAfterFrame());

        Vector3[] PlacesAfterFrame()
        {
            street.Host.Step(0.02f);
            return [.. new[] { a, b }.Select(spline => Vector3.Round(spline.GetPosition(1)))];
        }
    }
}
