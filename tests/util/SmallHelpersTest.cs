/*
 * Exercises small helpers for components, animation, controls, files, pictures and debug shapes
 * against a running Host. The test framework constructs the class anew for each test case, so
 * every case has its own Host with an empty scene, and Dispose closes it afterwards. Frames pass
 * only when a test steps the host, so effects that need a frame are checked after a step.
 */
using System.Collections;
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests;

public sealed class SmallHelpersTest : IDisposable
{
    readonly Host host = new();
    readonly Scene scene;

    public SmallHelpersTest() => scene = host.Load("Scene", static _ => { });

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_component_is_added_once_and_found_by_the_name_of_its_object()
    {
        var truck = scene.Create("Truck");
        // The lamp lies two levels below the truck and is switched off next, so the recursive
        // search must go deeper than direct children and include inactive objects.
        var lamp = scene.Create("Lamp", scene.Create("Cab", truck)).Add<MeshRenderer>();
        lamp.Object.SetActive(false);
        Assert.Same(ZVUtils.GetOrAddComponent<Camera>(truck), ZVUtils.GetOrAddComponent<Camera>(truck));
        Assert.Same(lamp, ZVUtils.GetComponentInChildRecursive<MeshRenderer>(truck.Transform, "Lamp"));
        Assert.Null(ZVUtils.GetComponentInChildRecursive<MeshRenderer>(truck.Transform, "lamp"));
        // Cab is a direct child but has no renderer of its own, and Trailer doesn't exist. Both
        // cases give null rather than an exception.
        Assert.Null(ZVUtils.GetComponentInChild<MeshRenderer>(truck, "Cab"));
        Assert.Null(ZVUtils.GetComponentInChild<MeshRenderer>(truck, "Trailer"));
        // The template moves its object to 5, so a position of zero shows that InstantiateNew
        // resets the placement after the template has run.
        var made = ZVUtils.InstantiateNew(new Template("Cone", o => o.Transform.Position = new(5)));
        Assert.Equal((Vector3.Zero, Quaternion.Identity), (made.Transform.Position, made.Transform.Rotation));
        Assert.False(ZVUtils.GetHidden(ZVUtils.CreateGoWithMb<Camera>("Eye", truck.Transform)).Object.IsActive);
    }

    [Fact]
    public void Meshes_and_textures_can_be_destroyed_and_a_widget_keeps_its_rectangle()
    {
        var mesh = new Mesh { Positions = [Vector3.Zero, Vector3.UnitX, Vector3.UnitZ], Triangles = [0, 1, 2] };
        var texture = new Texture(1, 1);
        ZVUtils.Destroy(mesh);
        Helpers.DestroyImmediate(texture);
        Assert.Equal((false, false), (mesh.Exists(), texture.Exists()));

        var widget = scene.Create("Widget");
        var area = widget.Add<RectTransform>();
        var shown = (MeshRenderer)ZVUtils.GetOrAddComponent(widget, typeof(MeshRenderer));
        // The overloads accept an object or any component on it. Both lead to the same object, so
        // the second call finds the renderer that the first one added.
        Assert.Same(shown, ZVUtils.GetOrAddComponent(area, typeof(MeshRenderer)));
        ZVUtils.ClearComponents(widget);
        host.Step(0.02f);
        Assert.Equal((true, false), (area.Exists(), shown.Exists()));
    }

    /// <summary>
    /// Each entry runs from 0 to 8 in 0.4 seconds. The factories share one signature and ignore
    /// whichever argument they don't animate, so a single test can drive all of them.
    /// </summary>
    public static TheoryData<string, Func<Transform, Action<float>, IEnumerator>> Glides => new()
    {
        { "place", (o, _) => ZVUtils.Move(o, Vector3.Zero, new(8), 0.4f) },
        { "size", (o, _) => ZVUtils.Scale(o, Vector3.Zero, new(8), 0.4f) },
        { "number", (_, show) => ZVUtils.IncrementNumber(0, 8, show, 0.4f) },
    };

    [Theory]
    [MemberData(nameof(Glides))]
    public void An_animated_value_continues_in_a_pause_and_ends_exactly(string what, Func<Transform, Action<float>, IEnumerator> glide)
    {
        var runner = scene.Create("Runner").Add<TestRoutine>();
        var number = 0f;
        var o = scene.Create("Moved").Transform;
        float Value() => what switch { "place" => o.LocalPosition.X, "size" => o.LocalScale.X, _ => number };
        // A scale of zero stands for a pause, so the glides advance only if they use unscaled
        // time.
        host.Time.Scale = 0;
        runner.StartRoutine(glide(o, n => number = n));
        for (var i = 0; i < 4; i++)
            host.Step(0.05f);
        // Four steps of 0.05 make 0.2 seconds, half of the duration, so the value should be near
        // 4. One step is worth 1, and the range allows for one step more or less.
        Assert.InRange(Value(), 3, 5);
        for (var i = 0; i < 8; i++)
            host.Step(0.05f);
        // After twelve steps, 0.6 seconds have passed, well beyond the end. The value must be
        // exactly 8, with neither overshoot nor a rounding error left over.
        Assert.Equal(8, Value());
    }

    [Fact]
    public void A_control_keeps_only_its_latest_listener()
    {
        var heard = new List<string>();
        var picture = scene.Create("Button").Add<RectTransform>().Place(Anchor.Middle, 0, 0, 100, 50).Object.Add<Image>();
        var button = picture.Object.Add<Button>();
        var toggle = scene.Create("Toggle").Add<Toggle>();
        var slider = scene.Create("Slider").Add<Slider>();
        var dropdown = scene.Create("Dropdown").Add<Dropdown>();
        // The second round registers a listener on the same controls. No "old" entry may be heard
        // later, so each call has to replace the earlier listener instead of adding to it.
        foreach (var listener in new[] { "old", "new" })
        {
            button.AddButtonCallback(() => heard.Add($"{listener} button"));
            toggle.AddToggleCallback(on => heard.Add($"{listener} toggle {on}"));
            slider.AddSliderCallback(value => heard.Add($"{listener} slider {value}"));
            dropdown.AddDropdownCallback(value => heard.Add($"{listener} option {value}"));
        }
        host.Step(0.02f);
        host.Tap(button);
        // Inverting the current state guarantees a real change, whatever state the toggle starts
        // in.
        toggle.IsOn = !toggle.IsOn;
        slider.Value = 0.5f;
        dropdown.Value = 2;
        Assert.Equal(["new button", $"new toggle {toggle.IsOn}", "new slider 0.5", "new option 2"], heard);
    }

    /// <summary>
    /// Text with too many parts fails with one complaint, whereas empty text fails silently. Both
    /// leave "0" in column and row.
    /// </summary>
    [Theory]
    [InlineData("8800/5300", "8800", "5300", 0)]
    [InlineData("8800/5300/1", "0", "0", 1)]
    [InlineData("", "0", "0", 0)]
    public void Column_and_row_of_a_tile_are_read_from_its_text(string text, string column, string row, int complaints)
    {
        var complained = 0;
        // A column of "0" marks the cases that must fail, so the expected result is derived from
        // it.
        Assert.Equal(column != "0", Helpers.TryParseTileID(text, () => complained++, out var x, out var y));
        Assert.Equal((column, row, complaints), (x, y, complained));
        Assert.True(Helpers.TryParseCoordinateString("51.17, -71.5", null, out var latitude, out var longitude));
        Assert.Equal((51.17, -71.5), (latitude, longitude));
    }

    /// <summary>
    /// As a struct with plain fields it compares by value, so the stops that were read can be
    /// compared directly with those that were written.
    /// </summary>
    struct Stop
    {
        public string Name;
        public int Minutes;
    }

    [Fact]
    public void Data_that_was_written_to_a_file_can_be_read_again()
    {
        Stop[] stops = [new() { Name = "Port", Minutes = 12 }, new() { Name = "Mill" }];
        var folder = Directory.CreateTempSubdirectory().FullName;
        Helpers.SaveTextToFile(folder, "stops", "json", JsonUtilityArrays.ToJson(stops), log: true);
        // Both files are called "stops" and differ only in their extension, which this method
        // supplies itself. Logging is off here, so exactly one line is expected below.
        Helpers.SaveBytesToFile(folder, "stops", [1, 2], log: false);
        Assert.Equal(stops, JsonUtilityArrays.FromJson<Stop>(File.ReadAllText(Path.Combine(folder, "stops.json"))));
        Assert.Equal([1, 2], File.ReadAllBytes(Path.Combine(folder, "stops.bytes")));
        Assert.StartsWith("Saved data to: ", Assert.Single(host.LogLines.Of(LogLevel.Info)));
        // The array is wrapped in an object under "Items", and an empty one stays an empty list
        // instead of becoming null.
        Assert.Equal("""{"Items":[]}""", JsonUtilityArrays.ToJson(Array.Empty<Stop>()));
        Directory.Delete(folder, recursive: true);
    }

    [Theory]
    [InlineData("pictures")]
    [InlineData("/pictures")] // still lies in the player's folder
    public void The_picture_of_a_camera_is_saved_once_it_is_drawn(string folder)
    {
        var files = new PictureList();
        host.SetService<IPictureFiles>(files);
        host.SetService(new PersistentFolder("player"));
        var map = new Texture(2, 1);
        Helpers.SaveRenderTexture(map, "map.png", folder);
        // Saving only leaves a callback in Drawn. Nothing is written until that is called with the
        // pixels, here 2 x 1 texels of 4 bytes each.
        Assert.Empty(files.Saved);
        map.Drawn!([1, 2, 3, 4, 5, 6, 7, 8]);
        // Both spellings of the folder must give this path. Path.Combine would discard "player" in
        // front of a folder with a leading slash, but Path.Join keeps it.
        Assert.Equal([$"{Path.Join("player", "pictures", "map.png")}: 8 bytes, 2x1"], files.Saved);
    }

    sealed class PictureList : IPictureFiles
    {
        public readonly List<string> Saved = [];

        public void SavePng(string file, byte[] pixels, int width, int height) =>
            Saved.Add($"{file}: {pixels.Length} bytes, {width}x{height}");
    }

    [Fact]
    public void A_picture_is_flipped_vertically_and_a_table_horizontally()
    {
        // Dividing the index by 4 gives all four bytes of a texel the number of its row, so the
        // rows read 0, 1, 2 before the flip.
        var picture = new Texture(1, 3) { Bytes = [.. Enumerable.Range(0, 12).Select(i => (byte)(i / 4))] };
        Assert.Equal([2, 1, 0], ZorvaneMath.Flipped(picture).Bytes.Chunk(4).Select(texel => (int)texel[0]));
        // Despite its name, Transpose mirrors each row: 1, 2 becomes 2, 1. Swapping rows and
        // columns would give 1, 3 and 2, 4.
        Assert.Equal(new[,] { { 2, 1 }, { 4, 3 } }, ZorvaneMath.Transpose(new[,] { { 1, 2 }, { 3, 4 } }, 2, 2));
        VisibleWorld.Of(host).WindowSize = new(2000, 1000);
        Assert.Equal(new(200, 50), ZorvaneMath.ScaleRelativeToScreenSize(new(100, 50)));
        // Shifting by 30 bits turns bytes into GB. The tolerance of 1 is needed because free
        // memory can change between the two calls.
        Assert.Equal(ZorvaneNative.Instance.AppAvailableMemory() >> 30, ZorvaneNative.Instance.AppAvailableMemory(MemoryFormat.GB), 1L);
    }

    [Fact]
    public void Debug_shapes_have_their_own_colour_and_restore_the_old_one()
    {
        scene.Create("Eye").Add<Camera>();
        DebugDraw.IsOn = true;
        using (new ZVUtils.GizmoColorBlock().Begin(new(0, 1, 0)))
        {
            ZVUtils.DrawFrustum(Vector3.Zero, 60, 10, 1, 1, new(1, 0, 0));
            ZVUtils.DrawWireCube(Vector3.Zero, Vector3.One, new(0, 0, 1));
            using var inner = new ZVUtils.GizmoColorBlock();
            // Red and blue shapes were drawn since the outer block began. Finding green as the
            // original colour shows that both calls restored it.
            Assert.Equal(new(0, 1, 0), ((ZVUtils.GizmoColorBlock)inner.Begin(Color.White)).Original);
        }
        var lines = new PictureTaker().Take(host).Lines;
        Assert.Equal([new Color(1, 0, 0).ToBytes(), new Color(0, 0, 1).ToBytes()], lines.Select(vertex => vertex.Color).Distinct());
        // A frustum and a cube have 12 edges each, and every edge is a line of two vertices, hence
        // 24.
        Assert.Equal(
            (24, 24),
            (lines.Count(v => v.Color == new Color(1, 0, 0).ToBytes()), lines.Count(v => v.Color == new Color(0, 0, 1).ToBytes())));
        Assert.StartsWith(
            nameof(Debug_shapes_have_their_own_colour_and_restore_the_old_one) + " -> ",
            ZVUtils.GetCallStack());
        Assert.Contains($"{nameof(SmallHelpersTest)}.", ZVUtils.GetCallStackVerbose(true));
        var said = "";
        ZVUtils.Measure("wait", 2, text => said = text, () => Thread.Sleep(2));
        Assert.Matches("^Time took to `wait` is `\\d+` ms$", said);
    }
}
