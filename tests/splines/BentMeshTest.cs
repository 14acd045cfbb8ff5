using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Splines;

public class BentMeshTest : IDisposable
{
    readonly StreetSplines street = new();

    public void Dispose() => street.Dispose();

    static readonly Vector3[] bend = [new(0, 0, 0), new(12, 0, 20), new(40, 0, 26)];

    SplineObject Bend(Spline spline, Mesh mesh, Action<SplineObject> setUp)
    {
        var so = spline.CreateDeformation(street.Piece(mesh), new Vector3(0, 0, 10), Quaternion.Identity);
        setUp(so);
        spline.DeformSplineObjectsNow();
        return so;
    }

    static Mesh Box()
    {
        var m = new MeshBuilder();
        m.Box(new(-1, 0, -6), new(1, 1, 6), Color.White);
        return m.ToMesh("Box");
    }

    [Fact]
    public void A_mesh_of_few_triangles_is_divided_until_it_follows_the_bend()
    {
        var spline = street.Lay(bend);
        var so = Bend(spline, Box(), o =>
        {
            o.SyncMeshContainers();
            (o.GetMeshContainerAtIndex(0).AutoResolution, o.GetMeshContainerAtIndex(0).AutoBias) = (true, 1.8f);
        });
        var bent = so.Get<MeshRenderer>()!.Mesh!;
        Assert.True(so.GetMeshContainerAtIndex(0).Resolution > 2);
        for (var i = 0; i < bent.Triangles.Length; i += 3)
        {
            var middle = so.Transform.ToWorld((bent.Positions[bent.Triangles[i]] + bent.Positions[bent.Triangles[i + 1]]
                + bent.Positions[bent.Triangles[i + 2]]) / 3);
            var place = spline.WorldPositionToSplinePosition(middle, 12, 100, canExtend: false);
            Assert.True(place is { X: > -1.1f and < 1.1f, Y: > -0.05f and < 1.05f, Z: > 3.9f and < 16.1f }, $"triangle {i / 3} at {place}");
        }
    }

    [Fact]
    public void Vertices_drop_onto_the_ground_and_keep_their_height_above_it()
    {
        var ground = street.Scene.Create("Ground");
        ground.Add<BoxCollider>(c => (c.Center, c.Size) = (new Vector3(0, -3, 0), new Vector3(200, 1, 200)));
        street.Host.Step(0.02f);
        var so = Bend(street.Lay(bend), Box(), o => o.ProjectToSurface = true);
        var heights = StreetSplines.WorldVertices(so.Object).Select(v => MathF.Round(v.Y, 2)).Distinct().Order();
        Assert.Equal([-2.5f, -1.5f], heights);
    }

    public static TheoryData<NoiseType> Noises => [.. Enum.GetValues<NoiseType>()];

    [Theory]
    [MemberData(nameof(Noises))]
    public void Noise_makes_a_flat_road_bumpy_up_to_the_segment_without_any(NoiseType type)
    {
        var spline = street.Lay(new(0, 0, 0), new(0, 0, 40), new(0, 0, 80));
        spline.noises.Add(new NoiseLayer(type, new Vector3(3, 0.5f, 3), seed: 7, octaves: 3, frequency: 1, amplitude: 1));
        spline.GetSegmentAtIndex(1).Noise = spline.GetSegmentAtIndex(2).Noise = 0;
        spline.RebuildCache();
        SceneObject[] pieces = street.Pave(spline, StreetSplines.Strip());
        spline.DeformSplineObjectsNow();

        Vector3[] points = [.. pieces.SelectMany(StreetSplines.WorldVertices)];
        float[] bumpy = [.. points.Where(point => point.Z < 39).Select(point => point.Y)];
        Assert.InRange(bumpy.Max() - bumpy.Min(), 0.05f, 1);
        Assert.All(points.Where(point => point.Z > 41), point => Assert.Equal(0, point.Y, 1e-4f));
    }

    [Fact]
    public void Smooth_normals_reach_across_the_edges_of_a_box()
    {
        var so = Bend(street.Lay(new(0, 0, 0), new(0, 0, 40)), Box(), o => o.NormalType = NormalType.VANTREL_CALCULATED_SEAMLESS);
        var bent = so.Get<MeshRenderer>()!.Mesh!;
        Assert.Equal(8, bent.Triangles.Distinct().Count());
        Assert.All(bent.Triangles, i => Assert.True(Vector3.Abs(bent.Normals[i]) is { X: > 0.1f, Z: > 0.01f }));
    }

    [Theory]
    [InlineData("nothing")]
    [InlineData("a collider")]
    [InlineData("other normals")]
    [InlineData("a finer mesh")]
    public void A_mirrored_box_does_not_turn_inside_out_with(string also)
    {
        var (spline, box) = (street.Lay(new(0, 0, 0), new(0, 0, 40)), Box());
        var so = Bend(spline, box, o =>
        {
            o.MirrorDeformation = true;
            if (also == "a collider") o.Object.Add<MeshCollider>(c => c.Mesh = box);
            if (also == "other normals") o.NormalType = NormalType.VANTREL_CALCULATED;
        });
        if (also == "a finer mesh") so.GetMeshContainerAtIndex(0).Resolution = 2;
        spline.DeformSplineObjectsNow();
        Assert.Equal(Volume(box), Volume(so.Get<MeshRenderer>()!.Mesh!), 0.1f);
    }

    /// <summary>Changes its sign when the faces look inwards.</summary>
    static float Volume(Mesh mesh) =>
        mesh.Triangles.Chunk(3).Sum(t => Vector3.Dot(mesh.Positions[t[0]], Vector3.Cross(mesh.Positions[t[1]], mesh.Positions[t[2]]))) / 6;

    [Fact]
    public void Points_that_were_started_belong_to_the_spline_as_it_was_then()
    {
        var (spline, answers) = (street.Lay(bend), new List<PointWorkerData>());
        var worker = new PointWorker(spline);
        var asked = Enumerable.Range(0, 5000).Select(i => new Vector3(1, 0, i / 100f)).ToArray();
        var expected = Array.ConvertAll(asked, spline.SplinePositionToWorldPosition);
        foreach (var position in asked) worker.Add(position);
        Assert.True(worker.Start());
        spline.RemoveSegmentAt(2);
        spline.RebuildCache();
        worker.Complete(answers);
        Assert.Equal(expected, answers.Select(a => a.point));
    }

    [Fact]
    public void A_carried_object_follows_the_spline_and_a_locked_one_goes_straight_on()
    {
        var spline = street.Lay(new(0, 0, 0), new(0, 0, 10), new(10, 0, 10));
        var place = new Vector3(2, 0, spline.Length + 2);
        var (carried, locked) =
            (spline.CreateFollower(street.Piece(Box()), place, Quaternion.Identity), spline.CreateFollower(street.Piece(Box()), place, Quaternion.Identity));
        locked.LockPosition = 1;
        spline.DeformSplineObjectsNow();
        Assert.True(Vector3.Distance(spline.WorldPositionToSplinePosition(carried.Transform.Position, 12, 100, canExtend: true), place) < 0.1f);
        Assert.True(Vector3.Distance(locked.Transform.Position, place) < 0.1f);
    }
}
