/*
 * Bends flat strip meshes along street splines and checks where their vertices end up, when they
 * become visible and which spline counts them. A typical test adds a street, paves it with pieces
 * of one strip and steps the host, because paving alone leaves the pieces hidden until frames have
 * run. It then reads the world vertices back and compares them with the expected places. xUnit
 * builds a new instance of the class for each test case, so no test sees the streets of another.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Splines;

public class BentStreetTest : IDisposable
{
    readonly StreetSplines street = new();

    public void Dispose() => street.Dispose();

    /// <summary>
    /// The anchors are unevenly spaced and far from the origin, but all at height 0, so the normals
    /// of a bent piece must still point straight up.
    /// </summary>
    static readonly Vector3[] bend = [new(-1000, 0, 500), new(-970, 0, 540), new(-920, 0, 555), new(-860, 0, 530)];

    [Fact]
    public void Pieces_follow_a_bend_without_gaps_and_reach_its_end()
    {
        var spline = street.AddStreet(bend);
        var pieces = street.Pave(spline, StreetSplines.Strip());
        street.Host.Step(0.02f);

        var edge = Array.ConvertAll(pieces, StreetSplines.WorldVertices);
        // A strip starts with the two corners of its near end and finishes with those of its far
        // end, so [^1] must meet [1] of the next piece and [^2] must meet [0].
        for (var i = 1; i < edge.Length; i++)
        {
            Assert.True(Vector3.Distance(edge[i - 1][^1], edge[i][1]) < 0.05f, $"a gap before piece {i}");
            Assert.True(Vector3.Distance(edge[i - 1][^2], edge[i][0]) < 0.05f, $"a gap before piece {i}");
        }
        Assert.True(Vector3.Distance((edge[0][0] + edge[0][1]) / 2, bend[0]) < 0.05f);
        Assert.True(Vector3.Distance((edge[^1][^1] + edge[^1][^2]) / 2, bend[^1]) < 0.05f);
    }

    [Fact]
    public void Every_vertex_keeps_its_distance_along_and_beside_the_street()
    {
        var spline = street.AddStreet(bend);
        var mesh = StreetSplines.Strip();
        var first = street.Pave(spline, mesh)[0];
        street.Host.Step(0.02f);

        var shown = StreetSplines.WorldVertices(first);
        Assert.Equal(mesh.Positions.Length, shown.Length);
        for (var i = 0; i < shown.Length; i++)
        {
            var place = spline.WorldPositionToSplinePosition(shown[i], 12, 100, canExtend: false);
            // The strip reaches from z = -6 to 6 around its centre, and the first piece is centred
            // 6 along the street. Vertex 0 at (-4, 0, -6) is thus expected at (-4, 0, 0).
            var expected = mesh.Positions[i] + new Vector3(0, 0, 6);
            Assert.True(Vector3.Distance(place, expected) < 0.15f, $"vertex {i}: {place} in place of {expected}");
            Assert.True(Vector3.Distance(first.Get<MeshRenderer>()!.Mesh!.Normals[i], Vector3.UnitY) < 1e-3f);
        }
    }

    [Theory]
    [InlineData(JobType.UPDATE, 0)]
    [InlineData(JobType.LATE_UPDATE, 0)]
    [InlineData(JobType.UPDATE, 2)]
    public void A_street_is_hidden_until_it_is_bent_and_reports_this_once(JobType start, int interval)
    {
        var spline = street.AddStreet(bend);
        spline.jobStartType = start;
        spline.jobInterval = interval;
        street.Host.Step(0.02f);
        var piece = street.Pave(spline, StreetSplines.Strip())[0];
        var told = 0;
        // Subscribed before the next frame runs, so that the first report can't be missed. The
        // piece has to be visible by the time the report arrives.
        spline.afterJobs += () =>
        {
            told++;
            Assert.True(piece.Get<MeshRenderer>()!.IsVisible);
        };
        Assert.False(piece.Get<MeshRenderer>()!.IsVisible);
        // Eight frames give jobs that span frames time to finish, and leave room for a second
        // report that would break the count.
        for (var frame = 0; frame < 8; frame++)
            street.Host.Step(0.02f);
        Assert.Equal(1, told);
    }

    [Fact]
    public void Pieces_move_to_another_street_and_back()
    {
        var here = street.AddStreet(bend);
        var there = street.AddStreet(new(0, 0, 0), new(0, 0, 100));
        var mesh = StreetSplines.Strip();
        var pieces = street.Pave(here, mesh);
        street.Host.Step(0.02f);
        foreach (var piece in pieces)
            piece.SetActive(false);
        // No frame runs before this count, so switching a piece off has to take it off its spline
        // immediately.
        Assert.Equal(0, here.AllSplineObjectCount);

        foreach (var piece in pieces)
            piece.SetActive(true);
        // The piece is not removed from its old street first; this call has to do both. Centred at
        // 50, its near corner lies at 50 - 6 = 44.
        there.CreateDeformation(pieces[0], new Vector3(0, 0, 50), Quaternion.Identity);
        there.DeformSplineObjectsNow();

        Assert.Equal((pieces.Length - 1, 1), (here.AllSplineObjectCount, there.AllSplineObjectCount));
        Assert.True(Vector3.Distance(StreetSplines.WorldVertices(pieces[0])[0], new Vector3(-4, 0, 44)) < 0.01f);
        // The pieces were all made from this mesh, so bending one must not write to it.
        Assert.Equal(new Vector3(-4, 0, -6), mesh.Positions[0]);
    }

    [Theory]
    [InlineData("at once")]
    [InlineData("while they are off")]
    [InlineData("and they take turns")]
    public void Pieces_follow_a_street_that_is_moved(string how)
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 36));
        var pieces = street.Pave(spline, StreetSplines.Strip());
        street.Host.Step(0.02f);
        if (how == "while they are off")
            Array.ForEach(pieces, piece => piece.SetActive(false));
        if (how == "and they take turns")
            spline.FrameSpreading = 3;
        // TranslateAnchor takes the vector off the position: -20 moves both anchors to x = 20, and
        // a corner 4 to the left of the centre line ends at 16.
        for (var i = 0; i < 2; i++)
            spline.GetSegmentAtIndex(i).TranslateAnchor(new(-20, 0, 0), Space.World);
        if (how == "at once")
            spline.RebuildCache();
        // With a spreading of 3, three frames are needed before each piece has had its turn.
        for (var frame = 0; frame < 3; frame++)
            street.Host.Step(0.02f);
        Array.ForEach(pieces, piece => piece.SetActive(true));
        street.Host.Step(0.02f);
        Assert.All(pieces, piece => Assert.Equal(16, StreetSplines.WorldVertices(piece)[0].X, 0.01f));
    }

    [Fact]
    public void A_piece_that_leaves_its_street_before_it_was_bent_is_visible()
    {
        var piece = street.Pave(street.AddStreet(bend), StreetSplines.Strip())[0];
        // No frame has run yet, so the piece is still hidden, and its old street will no longer
        // bend and show it.
        piece.Transform.SetParent(null);
        street.Host.Step(0.02f);
        Assert.True(piece.Get<MeshRenderer>()!.IsVisible);
    }

    [Fact]
    public void A_street_that_does_not_change_allocates_no_memory()
    {
        var spline = street.AddStreet(bend);
        street.Pave(spline, StreetSplines.Strip());
        var standing = BytesOfFrames(50);
        // The host may allocate on its own, so the spline's share is found by comparing with the
        // same frames while it is disabled, not with zero.
        spline.Enabled = false;
        Assert.Equal(BytesOfFrames(50), standing);
    }

    long BytesOfFrames(int count)
    {
        // The first frames after a change may allocate.
        for (var frame = 0; frame < 5; frame++)
            street.Host.Step(0.02f);
        // Counts the calling thread only; memory taken by worker threads does not show up here.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < count; frame++)
            street.Host.Step(0.02f);
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    /// <summary>Games whose streets never change are spared the cost of watching them.</summary>
    [Fact]
    public void A_street_that_is_only_bent_at_the_start_ignores_later_changes()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 24));
        spline.ComponentMode = ComponentMode.INACTIVE;
        var pieces = street.Pave(spline, StreetSplines.Strip());
        // Moved after paving but before the first frame, so this change still counts: the street
        // now runs along x, and the second piece covers about 12 to 24 of it.
        spline.GetSegmentAtIndex(1).SetAnchorPosition(new(24, 0, 0), Space.World);
        street.Host.Step(0.02f);
        var bent = StreetSplines.WorldVertices(pieces[1]);
        Assert.Contains(bent, vertex => vertex.X > 10);

        spline.GetSegmentAtIndex(1).SetAnchorPosition(new(0, 0, 24), Space.World);
        street.Host.Step(0.02f);
        Assert.Equal(bent, StreetSplines.WorldVertices(pieces[1]));
        // After the one bending the spline is out of the registry and has let go of its pieces,
        // which is why the later move has no effect.
        Assert.Equal((false, 0), (HandleRegistry.ContainsSpline(spline), spline.AllSplineObjectCount));
    }
}
