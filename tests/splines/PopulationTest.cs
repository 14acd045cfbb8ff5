/*
 * Checks how a spline is filled with copies of a template and how single mesh copies are drawn
 * without objects of their own. Populations are baked once or added to a spline, which then
 * spawns, pools and hides copies as its length changes; instances sit in batches whose records can
 * be edited directly. Tests change an anchor or a property, step the host for enough frames to
 * settle, and then look at the visible renderers below the spline. Most of the numbers follow from
 * the strip, which is 12 long and 8 wide around its centre.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Splines;
using Xunit;

namespace Streethaul.Tests.Splines;

public class PopulationTest : IDisposable
{
    readonly StreetSplines street = new();
    readonly Template piece;

    public PopulationTest()
    {
        var strip = StreetSplines.Strip();
        // The lambda captures one strip, so the copies made from this template start with the same
        // mesh.
        piece = new Template("Strip", o => o.Add<MeshRenderer>(r => r.Mesh = strip));
    }

    public void Dispose() => street.Dispose();

    [Theory]
    [InlineData(PopulationFillMode.NONE, 0, 0, 5, 60)]
    [InlineData(PopulationFillMode.SNAP_LAST, 0, 0, 5, 63)]
    [InlineData(PopulationFillMode.SNAP_LAST, 0, 4, 4, 48)]
    [InlineData(PopulationFillMode.SCALE_TO_FIT, 0, 0, 5, 63)]
    [InlineData(PopulationFillMode.SCALE_TO_FIT, 2, 1, 1, 63)]
    public void Baked_copies_fill_the_spline(PopulationFillMode mode, float spacing, int most, int expected, float expectedEnd)
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 63));
        var copies = new List<SplineObject>();
        spline.BakePopulation(
            new Population(street.Scene, piece, deform: true) { FillMode = mode, Spacing = spacing, MaxInstances = most },
            copies);

        Assert.Equal(expected, copies.Count);
        Assert.Equal(0, StreetSplines.WorldVertices(copies[0].Object)[0].Z, 0.05f);
        Assert.Equal(expectedEnd, StreetSplines.WorldVertices(copies[^1].Object)[^1].Z, 0.05f);
        // Baked copies are bent without a frame and are not counted by the spline afterwards.
        Assert.Equal(0, spline.AllSplineObjectCount);
    }

    [Fact]
    public void A_population_follows_its_spline_and_reuses_its_copies()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 60));
        var population = new Population(street.Scene, piece, deform: true);
        var sources = new List<PopulationSpawnSource>();
        // Subscribed before the population is added, so that the first copies are recorded too.
        population.afterInstanceSpawned += (_, source) => sources.Add(source);
        spline.AddPopulation(population);
        foreach (var length in (int[])[60, 24, 60])
        {
            spline.GetSegmentAtIndex(1).SetAnchorPosition(new Vector3(0, 0, length), Space.World);
            for (var frame = 0; frame < 2; frame++)
                street.Host.Step(0.02f);
            Assert.Equal(length / 12, spline.AllSplineObjectCount);
        }
        // The lengths need 5, 2 and 5 copies. The first 5 are created, 3 go to the pool when the
        // spline shrinks, and the same 3 come back when it grows.
        Assert.Equal(
            (5, 3),
            (sources.Count(s => s == PopulationSpawnSource.CREATED), sources.Count(s => s == PopulationSpawnSource.POOLED)));

        // While jobs span frames, it can't follow. It does so afterwards.
        foreach (var interval in (int[])[1, 0])
        {
            spline.jobInterval = interval;
            // The second round sets the anchor to where it already is, so the final count of 36 /
            // 12 = 3 rests on a change made while the interval was 1.
            spline.GetSegmentAtIndex(1).SetAnchorPosition(new Vector3(0, 0, 36), Space.World);
            for (var frame = 0; frame < 3; frame++)
                street.Host.Step(0.02f);
        }
        Assert.Equal(3, spline.AllSplineObjectCount);

        spline.ClearPopulations(PopulationRemoveOption.DESTROY);
        street.Host.Step(0.02f);
        Assert.Equal(0, spline.AllSplineObjectCount);
        // Looks at the renderers as well as the count, since a copy could leave the spline's count
        // and still be visible.
        Assert.DoesNotContain(spline.Object.GetInChildren<MeshRenderer>(), r => r.IsVisible);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_visible_part_of_a_population_follows_every_change(bool updateOverTime)
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 60));
        var population = new Population(street.Scene, piece, deform: true, updateOverTime);
        spline.AddPopulation(population);
        // Returns the far end of the visible copy that reaches furthest, after four frames for the
        // change to arrive.
        float ShownEnd()
        {
            for (var frame = 0; frame < 4; frame++)
                street.Host.Step(0.02f);
            return spline.Object.GetInChildren<MeshRenderer>()
                .Where(r => r.IsVisible)
                .Max(r => StreetSplines.WorldVertices(r.Object)[^1].Z);
        }
        Assert.Equal(60, ShownEnd(), 0.05f);

        // 87 is no multiple of 12: seven whole copies would end at 84. The default fill mode has
        // to close the rest.
        spline.GetSegmentAtIndex(1).SetAnchorPosition(new Vector3(0, 0, 87), Space.World);
        Assert.Equal(87, ShownEnd(), 0.05f);

        // Only the population changes here, not the spline, so it must notice its own new padding:
        // 87 - 2 = 85.
        population.EndPadding = 2;
        Assert.Equal(85, ShownEnd(), 0.05f);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void A_population_replaces_a_copy_that_was_destroyed(bool updatesOverTime)
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 60));
        var population = new Population(street.Scene, piece, deform: true, updateOverTime: updatesOverTime);
        spline.AddPopulation(population);
        foreach (var length in (int[])[60, 24, 60, 48])
        {
            spline.GetSegmentAtIndex(1).SetAnchorPosition(new Vector3(0, 0, length), Space.World);
            for (var frame = 0; frame < 4; frame++)
                street.Host.Step(0.02f);
            var shown = spline.Object.GetInChildren<MeshRenderer>().Where(r => r.IsVisible).ToArray();
            Assert.Equal(length / 12, shown.Length);
            // Destroyed behind the population's back. The next length must still show its full
            // number of copies, so a dead copy may neither be counted nor be taken from the pool.
            shown[0].Object.Destroy();
            street.Host.Step(0.02f);
            if (length != 24)
                continue;
            // Done at the shortest length, when the pool is fullest; the population then has to
            // grow from 2 to 5 copies after being removed and added again.
            spline.RemovePopulation(population, PopulationRemoveOption.DISABLE_AND_POOL);
            spline.AddPopulation(population);
        }
    }

    [Fact]
    public void Copies_that_are_bent_in_turns_are_never_shown_beside_their_spline()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 60));
        spline.FrameSpreading = 3;
        spline.AddPopulation(new Population(street.Scene, piece, deform: true, updateOverTime: true));
        float[] shown = [];
        for (var frame = 0; frame < 20; frame++)
        {
            if (frame == 10)
                for (var i = 0; i < 2; i++)
                    spline.GetSegmentAtIndex(i).TranslateAnchor(new(-20, 0, 0), Space.World);
            street.Host.Step(0.02f);
            // Gives 0 for a copy at its old place and 20 at the new one: the third copy's corner
            // at (16, 0, 24) yields 16 + 4 + 24 - 2 * 12 = 20. A half-moved copy gives something
            // else, and so does a gap in the row, which shifts the later copies by 12.
            shown = [.. spline.Object.GetInChildren<MeshRenderer>()
                .Where(r => r.IsVisible)
                .Select(r => StreetSplines.WorldVertices(r.Object)[0])
                .OrderBy(corner => corner.Z)
                .Select((corner, copy) => MathF.Round(corner.X + 4 + corner.Z - copy * 12))];
            Assert.All(shown, offset => Assert.True(offset is 0 or 20, $"frame {frame}: {offset}"));
        }
        Assert.Equal([20, 20, 20, 20, 20], shown);
    }

    [Fact]
    public void Copies_keep_their_records_when_they_change_batch_and_can_be_moved_through_it()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 60));
        var mesh = StreetSplines.Strip();
        var material = new Material(Shaders.Lit);
        var copies = Array.ConvertAll(
            [10, 20, 30, 40],
            (int z) => spline.CreateSplineInstance(mesh, material, new(0, 0, z), Quaternion.Identity, Vector3.One));
        // Equal mesh and material put the four copies into one batch.
        var batch = Assert.Single(spline.instanceBatches.Values);

        copies[0].SetMaterialAtIndex(0, new Material(Shaders.Unlit));
        copies[0].RenderMesh(false);
        copies[1].SetParent(null);
        // The new material takes the first copy out of the batch at once, whereas the detached
        // second copy stays until the next step. That leaves 3 here and 2 afterwards.
        Assert.Equal(3, batch.Count);
        street.Host.Step(0.02f);
        Assert.Equal((2, 3, 1), (batch.Count, spline.InstanceCount, spline.NoneRenderedInstanceCount));

        // The ref variable writes straight into the batch's records. Only the copies at 30 and 40
        // are still in it, so only they move by 5.
        foreach (ref var record in batch.NativeSplineInstances)
            record.SplinePosition += new Vector3(0, 0, 5);
        street.Host.Step(0.02f);
        Assert.Equal([10, 20, 35, 45], copies.Select(c => c.SplinePosition.Z));
        Assert.Same(copies[3], copies[3].NativeSplineInstance.GetSplineInstance(spline));
        var shown = spline.Object.GetInChildren<MeshRenderer>().Where(r => r.IsVisible);
        // The copy at 10 was told not to render and the one at 20 has left the spline, so neither
        // may appear.
        Assert.Equal([35, 45], shown.Select(r => MathF.Round(r.Transform.Position.Z)).Order());
    }

    [Fact]
    public void Each_sub_mesh_is_drawn_with_its_own_material_and_stays_whole_when_subdivided()
    {
        var mesh = StreetSplines.Strip();
        // The first two slices end at z = -2.
        mesh.SubMeshes = [12, 24];
        var divided = MeshUtility.GetSubdividedOriginalMesh(mesh, 2, onlyZ: false, out _, out _)!;
        // Vertices on the border at z = -2 may belong to either part, hence the inclusive
        // comparisons.
        Assert.All(divided.Triangles[..divided.SubMeshes[0]], i => Assert.True(divided.Positions[i].Z <= -2));
        Assert.All(divided.Triangles[divided.SubMeshes[0]..], i => Assert.True(divided.Positions[i].Z >= -2));

        Material[] materials = [new(Shaders.Lit), new(Shaders.Unlit)];
        var copy = street.AddStreet(new(0, 0, 0), new(0, 0, 60))
            .CreateSplineInstance(mesh, materials, new(0, 0, 10), Quaternion.Identity, Vector3.One);
        street.Scene.Create("Eye").Add<Camera>(c => c.Transform.Place(new(0, 20, -20), Rotations.Look(new(0, -1, 1))));
        // Maps each material to the number of indices drawn with it in the last view. ToDictionary
        // throws on a repeated key, so a material drawn in two runs fails the test as well.
        Dictionary<Material, int> Drawn()
        {
            street.Host.Step(0.02f);
            return new PictureTaker()
                .Take(street.Host).Views[^1]
                .Runs.ToDictionary(run => run.Batch.Material, run => run.Batch.Mesh.Triangles.Length);
        }
        street.Host.Step(0.02f);
        Assert.Equal(new() { [materials[0]] = 12, [materials[1]] = 24 }, Drawn());
        copy.SetMeshAndMaterial(StreetSplines.Strip(), materials[1]);
        Assert.Equal(new() { [materials[1]] = 36 }, Drawn());
        var half = StreetSplines.Strip();
        half.Triangles = half.Triangles[..18];
        copy.Mesh = half;
        Assert.Equal(new() { [materials[1]] = 18 }, Drawn());
        // Two sub meshes with one material are refused with a log entry. Single also proves that
        // none of the earlier changes logged an error.
        copy.SetMeshAndMaterials(mesh, [materials[0]]);
        Assert.Contains("Sub mesh count", Assert.Single(street.Host.LogLines.Errors));
    }

    [Fact]
    public void Copies_without_objects_follow_their_position_and_their_spline()
    {
        var spline = street.AddStreet(new(0, 0, 0), new(0, 0, 60));
        var copy = spline.CreateSplineInstance(
            StreetSplines.Strip(),
            new Material(Shaders.Lit),
            new Vector3(2, 0, 10),
            Quaternion.Identity,
            Vector3.One);
        // Reads the first child below the spline's transform, which is what shows the copy.
        Vector3 Shown() => spline.Transform.Children[0].Position;
        for (var frame = 0; frame < 2; frame++)
            street.Host.Step(0.02f);
        Assert.True(Vector3.Distance(new Vector3(2, 0, 10), Shown()) < 0.01f);

        copy.SplinePosition = new Vector3(0, 0, 40);
        street.Host.Step(0.02f);
        Assert.True(Vector3.Distance(new Vector3(0, 0, 40), Shown()) < 0.01f);

        foreach (var segment in (Segment[])[spline.GetSegmentAtIndex(0), spline.GetSegmentAtIndex(1)])
            segment.TranslateAnchor(new Vector3(-5, 0, 0), Space.World);
        street.Host.Step(0.02f);
        // Taking -5 off each anchor moves the spline to x = 5, and the copy must follow although
        // its own spline position stays the same.
        Assert.True(Vector3.Distance(new Vector3(5, 0, 40), Shown()) < 0.01f);
    }
}
