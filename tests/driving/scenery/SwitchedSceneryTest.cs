/*
 * Checks components that switch, remove, recolour or generate scenery, mostly by adding one to a
 * fresh object, letting frames pass and reading the state it leaves behind. Fields are filled in
 * the callback given to Add, and whatever a component does on its own shows after the next step,
 * whereas methods such as ActivateNext or BakeMesh are called directly. The host and its scene
 * belong to one test case and are disposed after it.
 */
using System.Numerics;
using Streethaul.Driving;
using Streethaul.Engine;
using Streethaul.Splines;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests;

public sealed class SwitchedSceneryTest : IDisposable
{
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;

    public SwitchedSceneryTest() => scene = host.Load("Scenery", static _ => { });

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Asks for a millisecond less than the named time, so four waits of 1 s request 3.996 s in
    /// all.
    /// </summary>
    void Wait(float seconds) => host.StepFor(seconds - 0.001f);

    [Fact]
    public void One_of_several_objects_is_shown_at_a_time()
    {
        SceneObject[] signs = [scene.Create("a"), scene.Create("b"), scene.Create("c")];
        var switcher = scene.Create("Switch").Add<SceneObjectSwitcher>(s => s.gos = signs);
        host.Step(0.02f);
        // The last 0 shows that the switcher starts again after the last sign.
        foreach (var shown in (int[])[0, 1, 2, 0])
        {
            // Single fails if no sign is active as well as if two are, and returns the index of
            // the one that is.
            Assert.Equal(shown, Assert.Single(Enumerable.Range(0, 3), i => signs[i].IsActive));
            switcher.ActivateNext();
        }
    }

    [Fact]
    public void A_halo_blinks_and_a_sign_goes_off_with_a_key()
    {
        var lamp = scene.Create("Lamp");
        var sign = scene.Create("Sign");
        var halo = scene.Create("Halo", lamp);
        lamp.Add<BlinkLight>(b => b.blinkDuration = 1);
        // The component sits on an object of its own and not on the sign, and the second key press
        // still reaches it while the sign is off.
        scene.Create("Key").Add<ToggleSceneObjectEnable>(t => t._go = sign);
        var blinks = new List<bool>();
        for (var i = 0; i < 4; i++)
        {
            Wait(1);
            blinks.Add(halo.IsActive);
        }
        // The halo, a child of the lamp, is off after the first second and then changes once per
        // second.
        Assert.Equal([false, true, false, true], blinks);
        host.Hit(Key.H);
        Assert.False(sign.IsActive);
        host.Hit(Key.H);
        Assert.True(sign.IsActive);
        // No frame passes between adding the component and the check, so the object must be
        // inactive as soon as Add returns.
        Assert.False(scene.Create("Hidden").Add<DisableOnAwake>().Object.IsActive);
    }

    [Fact]
    public void Layout_helpers_are_removed_and_a_door_leads_to_the_next_scene()
    {
        // The door finds its scene by name, so the scene has to be defined before LoadScene is
        // called.
        host.DefineScene("Next", static _ => { });
        var tape = scene.Create("Tape");
        var ramp = scene.Create("Ramp");
        tape.Add<DestroySceneObjectOnBuild>();
        var remover = scene.Create("Remover").Add<DestroyASceneObject>(d => d.sceneObjectToDestroy = ramp);
        // If the event never comes, -1 makes the difference below negative and the range check
        // fails.
        var started = -1;
        scene.Create("Start").Add<OnStartEvent>(e =>
        {
            e.frameDelay = 3;
            e.OnStart += () => started = host.Time.FrameCount;
        });
        var begin = host.Time.FrameCount;
        Wait(0.2f);
        // The tape removes itself, while the ramp has to stay until DestroyIt is called.
        Assert.Equal((true, false), (tape.IsDestroyed, ramp.IsDestroyed));
        var rope = scene.Create("Rope");
        rope.Destroy(deleteAsset: true);
        host.Step(0.02f);
        Assert.True(rope.IsDestroyed);
        Assert.InRange(started - begin, 3, 4);
        remover.DestroyIt();
        remover.Object.Add<DestroyThisSceneObject>().DestroyThis();
        scene.Create("Door").Add<LoadSceneByString>(l => l.sceneName = "Next").LoadScene();
        // Loading may take several frames, so the test steps until the new scene is the active
        // one.
        host.StepUntil(() => host.ActiveScene?.Name == "Next");
        Assert.True(remover.IsDestroyed && remover.Object.IsDestroyed && ramp.IsDestroyed);
    }

    [Theory]
    [InlineData(VisualizationTypeSelector.VisualizationStyle.FullMap)]
    [InlineData(VisualizationTypeSelector.VisualizationStyle.DistanceBasedStreaming)]
    public void A_scene_uses_one_style_of_showing_the_city(VisualizationTypeSelector.VisualizationStyle style)
    {
        var managers = scene.Create("Managers");
        // The managers' object is inactive and stays so; the test only looks at which of the two
        // components the selector destroys.
        managers.SetActive(false);
        var all = managers.Add<FullMapVisualizationManager>();
        var near = managers.Add<FeatureProximityVisualizationManager>();
        scene.Create("Selector").Add<VisualizationTypeSelector>(s =>
        {
            s.style = style;
            s.fullMapVisualizationManager = all;
            s.proximityVisualizationManager = near;
        });
        host.Step(0.02f);
        var isFull = style == VisualizationTypeSelector.VisualizationStyle.FullMap;
        // The manager that was not chosen is destroyed: with FullMap that is the proximity
        // manager.
        Assert.Equal((!isFull, isFull), (all.IsDestroyed, near.IsDestroyed));
    }

    [Fact]
    public void Materials_are_changed_for_one_object_or_for_all_that_share_them()
    {
        var shared = new Material(new Shader("Lit"));
        MeshRenderer Wall(string name) => scene.Create(name).Add<MeshRenderer>(r => r.Material = shared);
        var pond = Wall("Pond");
        var wall = Wall("Wall");
        pond.Object.Add<MaterialPropertySwitcher>().Toggle(true);
        // Toggle gives the pond a material of its own, so the property is 1 there and still 0 in
        // the shared one.
        Assert.Equal((1, 0), (pond.Material!.GetInt("_Enable_Wave"), shared.GetInt("_Enable_Wave")));
        var picture = new Texture(1, 1);
        wall.Object.Add<SetMaterialTexture>().SetTexture(picture);
        // SetTexture, in contrast, writes to the shared material and so reaches everything that
        // uses it.
        Assert.Same(picture, shared.GetTexture("_MainTex"));
        var line = scene.Create("Line").Add<LineRenderer>(l => l.Material = shared);
        var own = line.Object.Add<MaterialInstance>()._Material;
        Assert.Same(own, line.Material);
        Assert.NotSame(shared, own);
        scene.Create("Empty").Add<MaterialInstance>();
        // An object without a renderer leads to a logged message, not an exception. Comparing the
        // whole list also proves that the earlier steps logged no error.
        Assert.Equal(["Couldn't find material"], host.LogLines.Errors);
    }

    [Fact]
    public void An_effect_gets_the_cameras_direction_in_every_fourth_frame()
    {
        var eye = scene.Create("Eye").Add<Camera>();
        var effect = new PropertyBlock();
        scene.Create("Effect").Add<CameraViewVectorToVFX>(v => v.visualEffect = effect);
        var heard = new List<float>();
        for (var frame = 0; frame < 8; frame++)
        {
            // The camera turns by 10 degrees per frame, before the step, so the angle heard tells
            // in which frame it was read. It stays below 90 degrees, where the arcsine of X is
            // still unambiguous.
            eye.Transform.Rotation = Rotations.Yaw(frame * 10);
            host.Step(0.02f);
            heard.Add(MathF.Round(Rotations.Degrees(MathF.Asin(effect.GetVector("MyVector3Property").X))));
        }
        // The fourth frame (index 3) delivers 3 · 10 = 30 and the eighth 70; in between the old
        // value remains.
        Assert.Equal([0, 0, 0, 30, 30, 30, 30, 70], heard);
        eye.Object.Add<OffsetedCamera>(o =>
        {
            o.fakePosition = new(0, 5, 0);
            o.worldScale = 2;
        });
        host.Step(0.02f);
        Assert.Equal((new(0, 5, 0), 2), eye.DrawsFrom);
    }

    [Fact]
    public void A_line_becomes_a_mesh_with_separate_textures_for_floors_and_walls()
    {
        var line = scene.Create("Line").Add<LineRenderer>(l =>
        {
            l.Points = [new(0, 0, 0), new(0, 0, 10)];
            l.Width = 4;
        });
        line.Object.Add<BakeLineRendererMesh>().BakeMesh();
        // A LineRenderer is a MeshRenderer too, so it has to be left out to find the one that
        // baking has added.
        var floor = line.Object.Components.OfType<MeshRenderer>().Single(r => r is not LineRenderer).Mesh!;
        Assert.Equal(4, floor.Positions.Max(p => p.X) - floor.Positions.Min(p => p.X), 1e-4f);
        // This triangle stands upright in the plane Z = 3.
        var wall = new Mesh { Positions = [new(0, 0, 3), new(0, 2, 3), new(1, 0, 3)], Triangles = [0, 1, 2] };
        foreach (var mesh in (Mesh[])[floor, wall])
            scene.Create("Uv").Add<MeshUVChannelAssigner>(a => a.mesh = mesh);
        host.Step(0.02f);
        // Floors get X and Z as texture coordinates in channel 0.
        Assert.All(floor.Positions.Zip(floor.Uvs[0]!), p => Assert.Equal(new(p.First.X, p.First.Z), p.Second));
        // Walls get their coordinates in channel 1, here X and Y because the wall faces along Z,
        // and zeros in channel 0.
        Assert.Equal([new(0, 0), new(0, 2), new(1, 0)], wall.Uvs[1]!);
        Assert.All(wall.Uvs[0]!, uv => Assert.Equal(Vector2.Zero, uv));
    }

    [Fact]
    public void Debug_lines_show_how_roads_meet()
    {
        DebugDraw.IsOn = true;
        Transform At(float x, float z)
        {
            var o = scene.Create("Point");
            o.Transform.Position = new(x, 0, z);
            return o.Transform;
        }
        var corner = scene.Create("Corner").Add<VectorDirectionExample>(v =>
        {
            v.g_dir1 = At(0, 0);
            v.g_dir2 = At(0, 10);
            v.g_dir3 = At(10, 10);
        });
        var road = corner.Object.Add<LineRenderer>();
        scene.Create("Crossing").Add<CrossRoadsData>(c =>
        {
            c.roadCrossDirection = Vector3.UnitX;
            c.pathCrossDirection = Vector3.UnitZ;
        });
        scene.Create("Eye").Add<Camera>();
        host.Step(0.02f);
        // The points lead 10 m north and then 10 m east, which is a right turn of 90 degrees.
        Assert.Equal(90, corner.NDSignedAngle, 0.01f);
        // Nothing here gives the line any points; the corner component fills them in during the
        // step.
        Assert.Equal((3, 10), (road.Points.Length, road.Width));
        Assert.Equal(3 * 2, new PictureTaker().Take(host).Lines.Count);
    }

    [Fact]
    public void Fences_are_placed_along_a_spline_and_removed_again()
    {
        var spline = scene.Create("Road").Add<Spline>();
        // The handles lie 10 m ahead of and behind each point on the same line, so the curve is
        // straight and its length is the 40 m between the points.
        foreach (var z in (float[])[0, 40])
            spline.AddSegment(new Segment(spline, new(0, 0, z), new(0, 0, z + 10), new(0, 0, z - 10), Space.World));
        spline.RebuildCache();
        var fence = new Template("Fence", o => o.Add<MeshRenderer>(r => r.Mesh = Splines.StreetSplines.Strip()));
        var test = scene.Create("Test").Add<@splinetest>(t =>
        {
            t.Spline = spline;
            t.populations = [new Population(scene, fence, deform: true)];
        });
        test.Test();
        Assert.Equal(40, test.splineLength, 0.01f);
        Assert.InRange(test.resultObjects.Count, 3, 4);
        // The list is copied before Clear, because a check over a list that Clear has emptied
        // would pass without looking at any fence.
        var copies = test.resultObjects.ToArray();
        test.Clear();
        Assert.All(copies, copy => Assert.True(copy.IsDestroyed));
    }
}
