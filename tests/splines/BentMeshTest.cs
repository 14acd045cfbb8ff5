/*
 * Bends meshes along splines and compares the result with positions worked out by hand or by the
 * spline's own conversions. StreetSplines supplies the scene and the host, and Bend creates a
 * piece 10 m along a spline, applies a test's settings and only then deforms it. Other tests leave
 * the bending to the host's steps, or call DeformNow for a single object. Spline positions are
 * given as X across, Y up and Z along the spline. A changed setting shows in the mesh after the
 * next deformation, so the order of changes, deformation and checks matters.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Splines;

public class BentMeshTest : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test and disposes it afterwards, so no test
    /// sees another one's street.
    /// </summary>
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

    /// <summary>
    /// 2 wide, 1 high and 12 long, with its base at height 0. Placed at 10, it covers the spline
    /// from 4 to 16.
    /// </summary>
    static Mesh Box()
    {
        var m = new MeshBuilder();
        m.Box(new(-1, 0, -6), new(1, 1, 6), Color.White);
        return m.ToMesh("Box");
    }

    [Fact]
    public void A_mesh_of_few_triangles_is_subdivided_until_it_follows_the_bend()
    {
        var spline = street.AddStreet(bend);
        var so = Bend(spline, Box(), o =>
        {
            o.SyncMeshContainers();
            o.GetMeshContainerAtIndex(0).AutoResolution = true;
            o.GetMeshContainerAtIndex(0).AutoBias = 1.8f;
        });
        var bent = so.Get<MeshRenderer>()!.Mesh!;
        Assert.True(so.GetMeshContainerAtIndex(0).Resolution > 2);
        for (var i = 0; i < bent.Triangles.Length; i += 3)
        {
            // Corners can lie on the curve even in a coarse mesh, but the middle of a long
            // triangle cuts across the bend. So the middles are taken back to spline positions,
            // where they must lie in the unbent box with a little to spare.
            var middle = so.Transform.ToWorld((bent.Positions[bent.Triangles[i]] + bent.Positions[bent.Triangles[i + 1]]
                + bent.Positions[bent.Triangles[i + 2]]) / 3);
            var place = spline.WorldPositionToSplinePosition(middle, 12, 100, canExtend: false);
            Assert.True(place is { X: > -1.1f and < 1.1f, Y: > -0.05f and < 1.05f, Z: > 3.9f and < 16.1f }, $"triangle {i / 3} at {place}");
        }
    }

    [Fact]
    public void Vertices_are_dropped_onto_the_ground_and_keep_their_height_above_it()
    {
        var ground = street.Scene.Create("Ground");
        ground.Add<BoxCollider>(c =>
        {
            c.Center = new Vector3(0, -3, 0);
            c.Size = new Vector3(200, 1, 200);
        });
        // The physics has to know the ground before the piece is projected onto it.
        street.Host.Step(0.02f);
        var so = Bend(street.AddStreet(bend), Box(), o => o.ProjectToSurface = true);
        // The ground's top is at -3 + 0.5 = -2.5. The base of the box lands there and its top 1
        // higher.
        var heights = StreetSplines.WorldVertices(so.Object).Select(v => MathF.Round(v.Y, 2)).Distinct().Order();
        Assert.Equal([-2.5f, -1.5f], heights);
    }

    public static TheoryData<NoiseType> Noises => [.. Enum.GetValues<NoiseType>()];

    [Theory]
    [MemberData(nameof(Noises))]
    public void Noise_makes_a_flat_road_bumpy_up_to_the_segment_without_noise(NoiseType type)
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 40), new(0, 0, 80));
        spline.noises.Add(new NoiseLayer(type, new Vector3(3, 0.5f, 3), seed: 7, octaves: 3, frequency: 1, amplitude: 1));
        // The noise fades out from segment 0 to segment 1, which lies at 40, and stays at zero up
        // to segment 2.
        spline.GetSegmentAtIndex(1).Noise = spline.GetSegmentAtIndex(2).Noise = 0;
        spline.RebuildCache();
        var pieces = street.Pave(spline, StreetSplines.Strip());
        spline.DeformSplineObjectsNow();

        Vector3[] points = [.. pieces.SelectMany(StreetSplines.WorldVertices)];
        // 39 and 41 leave a metre free on both sides of the segment at 40, where bumps and flat
        // road meet.
        float[] bumpy = [.. points.Where(point => point.Z < 39).Select(point => point.Y)];
        Assert.InRange(bumpy.Max() - bumpy.Min(), 0.05f, 1);
        Assert.All(points.Where(point => point.Z > 41), point => Assert.Equal(0, point.Y, 1e-4f));
    }

    [Fact]
    public void Smooth_normals_are_shared_across_the_edges_of_a_box()
    {
        var so = Bend(street.AddStreet(new(0, 0, 0), new(0, 0, 40)), Box(), o => o.NormalType = NormalType.VANTREL_CALCULATED_SEAMLESS);
        var bent = so.Get<MeshRenderer>()!.Mesh!;
        // A box with a separate normal for each face needs 24 vertices. Shared corners leave 8,
        // and their normals lean to the side and to the front at once.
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
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 40));
        var box = Box();
        var so = Bend(spline, box, o =>
        {
            o.MirrorDeformation = true;
            if (also == "a collider")
                o.Object.Add<MeshCollider>(c => c.Mesh = box);
            if (also == "other normals")
                o.NormalType = NormalType.VANTREL_CALCULATED;
        });
        // Set after the first bending, so that an existing piece is refined and bent again.
        if (also == "a finer mesh")
            so.GetMeshContainerAtIndex(0).Resolution = 2;
        spline.DeformSplineObjectsNow();
        // The box encloses 2 * 1 * 12 = 24. Mirroring reverses the winding of the triangles, and
        // if that isn't made up for, the volume comes out with the opposite sign.
        Assert.Equal(Volume(box), Volume(so.Get<MeshRenderer>()!.Mesh!), 0.1f);
    }

    /// <summary>The enclosed volume. It is negative if the faces look inwards.</summary>
    static float Volume(Mesh mesh) =>
        mesh.Triangles.Chunk(3).Sum(t => Vector3.Dot(mesh.Positions[t[0]], Vector3.Cross(mesh.Positions[t[1]], mesh.Positions[t[2]]))) / 6;

    [Fact]
    public void Points_are_calculated_for_the_spline_as_it_was_when_the_job_started()
    {
        var spline = street.AddStreet(bend);
        var answers = new List<PointWorkerData>();
        var worker = new PointWorker(spline);
        var asked = Enumerable.Range(0, 5000).Select(i => new Vector3(1, 0, i / 100f)).ToArray();
        // Worked out before the segment is removed. The answers must equal these exactly and in
        // the order of asking, even though the spline is changed between Start and Complete.
        var expected = Array.ConvertAll(asked, spline.SplinePositionToWorldPosition);
        foreach (var position in asked)
            worker.Add(position);
        Assert.True(worker.Start());
        spline.RemoveSegmentAt(2);
        spline.RebuildCache();
        worker.Complete(answers);
        Assert.Equal(expected, answers.Select(a => a.point));
    }

    [Fact]
    public void A_carried_object_follows_the_spline_and_a_locked_one_goes_straight_on()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 10), new(10, 0, 10));
        var place = new Vector3(2, 0, spline.Length + 2);
        var carried = spline.CreateFollower(street.Piece(Box()), place, Quaternion.Identity);
        var locked = spline.CreateFollower(street.Piece(Box()), place, Quaternion.Identity);
        locked.LockPosition = 1;
        spline.DeformSplineObjectsNow();
        // The place lies 2 m past the end, so the way back to spline positions needs canExtend.
        Assert.True(
            Vector3.Distance(spline.WorldPositionToSplinePosition(carried.Transform.Position, 12, 100, canExtend: true), place) < 0.1f);
        // The spline sets off from the origin along +Z, so for an object that ignores the bend,
        // spline and world positions are the same.
        Assert.True(Vector3.Distance(locked.Transform.Position, place) < 0.1f);
    }

    [Fact]
    public void The_tangents_of_a_surface_follow_the_bend()
    {
        var strip = StreetSplines.Strip();
        strip.Tangents = [.. strip.Positions.Select(_ => new Vector4(0, 0, 1, -1))];
        var bent = Bend(street.AddStreet(bend), strip, _ => { }).Get<MeshRenderer>()!.Mesh!;
        // Vertices come in pairs across the strip, so i - 2 and i + 2 lie on the same edge and
        // their difference runs along the road. The first and the last pair lack a neighbour on
        // one side.
        for (var i = 2; i < bent.Positions.Length - 2; i++)
        {
            var along = Vector3.Normalize(bent.Positions[i + 2] - bent.Positions[i - 2]);
            Assert.True(Vector4.Distance(new(along, -1), bent.Tangents[i]) < 0.05f, $"vertex {i}: {bent.Tangents[i]} in place of {along}");
        }
    }

    [Fact]
    public void A_carried_object_stands_on_the_slope_below_its_spline()
    {
        var hill = street.Scene.Create("Hill");
        hill.Add<BoxCollider>(c => c.Size = new(200, 2, 200));
        hill.Transform.Rotation = Rotations.Euler(-10, 0, 0);
        PhysicsWorld.Of(street.Host).Sync();
        var spline = street.AddStreet(new(0, 50, 0), new(0, 50, 40));
        var car = spline.CreateFollower(street.Scene.Create("Car"), new(0, 0.5f, 20), Quaternion.Identity);
        car.ProjectToSurface = true;
        car.RotationMode = RotationMode.FOLLOW_PROJECTION;
        spline.DeformSplineObjectsNow();
        var slope = Rotations.Radians(10);
        // At 20 m the middle of the tilted slab is 20 * tan 10° = 3.527 high. Half its thickness,
        // 1, measured straight up is 1 / cos 10° = 1.015, and the car keeps its 0.5 above the
        // ground: 5.042 in all. The spline's own height of 50 drops out.
        Assert.Equal(20 * MathF.Tan(slope) + 1 / MathF.Cos(slope) + 0.5f, car.Transform.Position.Y, 0.01f);
        Assert.True(Vector3.Distance(hill.Transform.Up, car.Transform.Up) < 0.01f);
        Assert.True(Vector3.Distance(hill.Transform.Forward, car.Transform.Forward) < 0.01f);
    }

    [Fact]
    public void Simple_colliders_enclose_the_bent_mesh_or_move_to_its_place_without_one()
    {
        var spline = street.AddStreet(bend);
        var so = Bend(spline, Box(), o =>
        {
            o.Object.Add<BoxCollider>();
            o.Object.Add<CapsuleCollider>(c => c.Height = 2 * c.Radius); // as beside a mesh that is as high as wide, which made it a ball
        });
        var mesh = so.Get<MeshRenderer>()!.Mesh!.Bounds;
        var box = so.Get<BoxCollider>()!;
        var post = so.Get<CapsuleCollider>()!;
        Assert.Equal((mesh.Center, mesh.Size), (box.Center, box.Size));
        // A bent box is wider than the straight one, which shows that the bounds compared above
        // are those after bending.
        Assert.True(mesh.Size.X > Box().Bounds.Size.X + 0.5f);
        Assert.Equal((mesh.Center, Math.Max(mesh.Extents.X, mesh.Extents.Z)), (post.Center, post.Radius));
        Assert.Equal(Math.Max(mesh.Size.Y, post.Radius), post.Height);

        var ball = Bend(spline, Box(), o => o.Object.Add<CapsuleCollider>(c => c.IsBall = true)).Get<CapsuleCollider>()!;
        Assert.Equal(Math.Max(mesh.Extents.X, Math.Max(mesh.Extents.Y, mesh.Extents.Z)), ball.Radius);

        var bare = street.Scene.Create("Sensor");
        bare.Add<BoxCollider>();
        spline.CreateDeformation(bare, new(0, 2, 20), Quaternion.Identity);
        spline.DeformSplineObjectsNow();
        // Compared in world space, so that it doesn't matter whether the object or the collider's
        // centre was moved.
        var place = bare.Transform.ToWorld(bare.Get<BoxCollider>()!.Center);
        Assert.True(Vector3.Distance(spline.SplinePositionToWorldPosition(new(0, 2, 20)), place) < 0.01f);
    }

    [Fact]
    public void Children_of_a_bent_piece_move_and_shrink_with_it()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 80));
        var bridge = spline.CreateDeformation(street.Piece(Box()), new(0, 0, 20), Quaternion.Identity);
        var rail = spline.CreateDeformation(street.Piece(Box()), new(3, 0, 2), Quaternion.Identity, bridge.Transform);
        street.Host.Step(0.02f);
        bridge.localSplinePosition = new(0, 0, 40);
        bridge.Transform.LocalScale = new(1, 1, 0.5f);
        // The test doesn't deform the pieces by hand; the steps have to notice the moved and
        // shortened bridge.
        for (var frame = 0; frame < 2; frame++)
            street.Host.Step(0.02f);
        Assert.Equal((true, false), (bridge.IsAncestorOf(rail), rail.IsAncestorOf(bridge)));
        var shown = SplineObjectUtility.GetCombinedBounds(rail);
        // The rail sits 2 m further along than the bridge. Halved, that is 1, so its middle is at
        // 40 + 1 = 41, and its length shrinks from 12 to 6.
        Assert.True(Vector3.Distance(new(3, 0.5f, 41), shown.Center) < 0.01f, $"{shown.Center}");
        Assert.True(Vector3.Distance(new(2, 1, 6), shown.Size) < 0.01f, $"{shown.Size}");
    }

    [Fact]
    public void A_piece_is_bent_again_with_another_mesh_and_other_materials()
    {
        var spline = street.AddStreet(bend);
        var so = Bend(spline, Box(), o => o.Object.Add<MeshCollider>(c => c.Mesh = Box()));
        var look = so.GetMeshContainerAtIndex(0);
        // Index 0 is the mesh that is shown, index 1 that of the collider, which holds no
        // materials. Setting one there has to log an error, as the end of the test checks.
        var ground = so.GetMeshContainerAtIndex(1);
        Material[] materials = [new(Shaders.Lit)];
        look.SetOriginMeshAndMaterials(StreetSplines.Strip(), materials);
        so.SyncInstanceMeshesFromCache();
        spline.DeformSplineObjectsNow();
        // The strip is 8 wide where the box was 2, so this proves that the new mesh is shown.
        Assert.Equal(8, Vector3.Distance(StreetSplines.WorldVertices(so.Object)[0], StreetSplines.WorldVertices(so.Object)[1]), 0.01f);

        materials = [new(Shaders.Unlit)];
        look.SetMaterialAtIndex(0, materials[0]);
        var shown = new List<Material>();
        look.GetMaterials(shown);
        Assert.Equal(materials, shown);
        Assert.Equal(materials, so.Get<MeshRenderer>()!.Materials);
        ground.SetMaterialAtIndex(0, materials[0]);
        Assert.Contains("not a MeshHolder", Assert.Single(street.Host.LogLines.Errors));
    }

    [Fact]
    public void A_bent_mesh_that_was_saved_in_the_scene_is_reused()
    {
        var spline = street.AddStreet(bend);
        var strip = StreetSplines.Strip();
        var piece = spline.CreateDeformation(street.Piece(strip), new(0, 0, 10), Quaternion.Identity);
        var stored = StreetSplines.Strip();
        var shown = piece.Get<MeshRenderer>()!;
        shown.Mesh = stored;
        for (var frame = 0; frame < 2; frame++)
            street.Host.Step(0.02f);
        // The bent positions are written into the stored mesh itself; no new one takes its place.
        Assert.Same(stored, shown.Mesh);
        Assert.True(shown.IsVisible);
        Assert.NotEqual(strip.Positions, stored.Positions);
    }

    [Fact]
    public void An_object_can_be_bent_at_once_without_colliders_and_reports_each_change_once()
    {
        var spline = street.AddStreet(bend);
        var so = Bend(spline, Box(), o => o.Object.Add<BoxCollider>());
        var before = so.Get<BoxCollider>()!.Size;
        var watch = new MonitorSplineObject(so);
        so.localSplinePosition = new(0, 0, 25);
        spline.DeformNow(so, updateExternalComponents: false);
        Assert.Equal(before, so.Get<BoxCollider>()!.Size);
        spline.DeformNow(so, updateExternalComponents: true);
        Assert.Equal(so.Get<MeshRenderer>()!.Mesh!.Bounds.Size, so.Get<BoxCollider>()!.Size);
        Assert.NotEqual(before, so.Get<BoxCollider>()!.Size);

        // This first call takes note of the present state, and its answer is of no interest. After
        // that a change is reported once.
        watch.ResolutionChange();
        so.GetMeshContainerAtIndex(0).Resolution = 3;
        Assert.Equal([true, false], new[] { watch.ResolutionChange(), watch.ResolutionChange() });
        so.GetMeshContainerAtIndex(0).AutoResolution = true;
        Assert.False(watch.ResolutionChange());
        watch.TransformPosRotChange();
        so.Transform.Position += Vector3.UnitX;
        Assert.Equal([true, false], new[] { watch.TransformPosRotChange(), watch.TransformPosRotChange() });
    }
}
