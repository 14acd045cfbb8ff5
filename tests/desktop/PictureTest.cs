using System.Numerics;
using Streethaul.Content;
using Streethaul.Desktop;
using Rolvenn.Utilities;
using Streethaul.Engine;
using Streethaul.Ui;
using Streethaul.Util;
using StbImageSharp;
using Xunit;

namespace Streethaul.Tests;

/// <summary>Draws a small scene with the real renderer and checks single pixels.</summary>
[Collection("Window")]
public class PictureTest
{
    const int Width = 320, Height = 180;

    [Fact]
    public void A_scene_shows_sky_light_shadow_flat_layers_and_interface_where_they_belong()
    {
        using var host = new Host();
        using var window = new GameWindow("Test", Width, Height, isHidden: true);
        var renderer = new Renderer(window.Gl, isSoftware: false);
        VisibleWorld.Of(host).WindowSize = window.Size;
        GraphicsSettings.Of(host).Quality = 1;
        var map = new Texture(64, 64) { IsRenderTarget = true };
        Fonts.Load(host);
        host.Load("Test", s => Fill(s, map));
        host.SetService(Interface(map));

        host.Step(0.02f);
        renderer.Draw(new PictureTaker().Take(host));
        var picture = Screenshot.Take(window.Gl, Width, Height);

        Color At(int x, int y) =>
            new(picture[(y * Width + x) * 3] / 255f, picture[(y * Width + x) * 3 + 1] / 255f, picture[(y * Width + x) * 3 + 2] / 255f);
        var sky = At(160, 5);
        var lit = At(60, 150);
        var shaded = At(196, 111);
        var paint = At(160, 170);
        var box = At(160, 95);
        var letter = At(80, 90);
        Assert.True(sky.B > sky.R + 0.1f, $"sky {sky}");
        Assert.True(lit.G > lit.R * 1.5f, $"ground {lit}");
        Assert.True(shaded.G < lit.G * 0.7f, $"shadow {shaded}, ground {lit}");
        Assert.True(paint.R > 0.8f && paint.B > 0.7f, $"white line above the ground {paint}");
        Assert.True(box.R > box.G * 2, $"box {box}");
        Assert.True(letter is { R: > 0.8f, B: < 0.2f }, $"letter {letter}");
        // The map is seen from above with north up: its upper half shows the blue field, its lower half the ground.
        Assert.True(At(300, 8) is var north && north.B > north.G, $"map north {north}");
        Assert.True(At(300, 28) is var south && south.G > south.B, $"map south {south}");
        Assert.Equal(0, (int)window.Gl.GetError());
    }

    [Theory]
    [InlineData(-7, 0.05f, 0.45f)]
    [InlineData(7, 0.55f, 0.95f)]
    public void A_car_that_overtakes_is_seen_at_the_outer_edge_of_the_mirror_on_its_side(float x, float from, float to)
    {
        using var window = new GameWindow("Test", Width, Height, isHidden: true);
        using var drive = new TestDrive(build: s => Show(s, Box(new Vector3(x, 1, -18), Color.Hex("ff0000")), bias: 0));
        var renderer = new Renderer(window.Gl, isSoftware: false);
        VisibleWorld.Of(drive.Host).WindowSize = window.Size;
        DriveMirrors.Add(drive.Truck.Object);
        var views = DriveViews.Of(drive.Host);
        views.ShowsMirrorLeft = views.ShowsMirrorRight = true;
        var mirror = x < 0 ? views.MirrorLeft : views.MirrorRight;
        byte[]? picture = null;
        mirror.Drawn = drawn => picture = drawn;
        while (picture is null)
        {
            drive.Host.Step(0.02f);
            renderer.Draw(new PictureTaker().Take(drive.Host));
        }
        var car = Enumerable.Range(0, mirror.Width * mirror.Height)
            .Where(i => picture[4 * i] > 100 && picture[4 * i + 1] + picture[4 * i + 2] < 60);
        Assert.InRange(car.Average(i => i % mirror.Width / (float)mirror.Width), from, to);
    }

    [Fact]
    public void Debug_lines_last_one_frame_and_the_screen_can_be_read()
    {
        using var host = new Host();
        using var window = new GameWindow("Test", Width, Height, isHidden: true);
        var renderer = new Renderer(window.Gl, isSoftware: false);
        var taker = new PictureTaker();
        var red = new Color(1, 0, 0);
        VisibleWorld.Of(host).WindowSize = window.Size;
        GraphicsSettings.Of(host).Quality = 0;
        host.SetService<IScreen>(new WindowScreen(window));
        host.Load("Test", s => s.Create("Eye").Add<Camera>(c => c.Background = Color.Black));
        DebugDraw.IsOn = true;
        (bool Sphere, bool Cube, bool Picture, bool Corner) Next(Action draw)
        {
            host.Step(0.02f);
            draw();
            renderer.Draw(taker.Take(host));
            window.Present();
            var screen = ZVUtils.ReadScreenPixels();
            bool IsRed(int x, int y) => screen.Bytes[(y * Width + x) * 4] > 200 && screen.Bytes[(y * Width + x) * 4 + 1] < 50;
            return (
                IsRed(Width / 2, Height / 2), IsRed((int)Camera.Main!.WorldToScreen(new(4, 0, 10)).X, Height / 2),
                IsRed(20, Height - 20), IsRed(Width - 5, 5));
        }
        Assert.Equal((true, true, true, false), Next(() =>
        {
            ZVUtils.DrawSphere(new(0, 0, 10), 1, red);
            ZVUtils.DrawCube(new(4, 0, 10), Vector3.One, red);
            ZVUtils.DrawGUITexture(new(10, 10, 20, 20), ZVUtils.GetTexture(Color.White), red, leftBorder: 1);
        }));
        Assert.Equal(default, Next(() => { }));
    }

    [Fact]
    public void A_key_saves_the_cameras_view_as_a_larger_picture_and_the_window_does_not_change()
    {
        using var host = new Host();
        using var window = new GameWindow("Test", Width, Height, isHidden: true);
        var renderer = new Renderer(window.Gl, isSoftware: false);
        var taker = new PictureTaker();
        var file = Path.Combine(AppContext.BaseDirectory, "capture.png");
        VisibleWorld.Of(host).WindowSize = window.Size;
        GraphicsSettings.Of(host).Quality = 1;
        host.SetService<IPictureFiles>(new PictureFiles());
        host.SetService(new PersistentFolder(AppContext.BaseDirectory));
        host.Load("Test", s =>
        {
            Fill(s, new Texture(64, 64) { IsRenderTarget = true });
            s.Roots.First(o => o.Name == "Eye").Add<CameraCapture>(c =>
            {
                c.outputName = Path.GetFileName(file);
                c.resolution = (640, 360);
            });
        });
        byte[] Next()
        {
            host.Step(0.02f);
            renderer.Draw(taker.Take(host));
            return Screenshot.Take(window.Gl, Width, Height);
        }
        File.Delete(file);
        var before = Next();
        host.Input.Post(InputEvent.KeyDown(Key.F12));
        Assert.Equal(before, Next());
        Assert.Equal(before, Next());
        host.StepUntil(() => File.Exists(file));
        var picture = ImageResult.FromMemory(File.ReadAllBytes(file), ColorComponents.RedGreenBlueAlpha);
        Assert.Equal((640, 360), (picture.Width, picture.Height));
        var box = picture.Data.AsSpan((190 * 640 + 320) * 4, 4);
        Assert.True(box[0] > box[1] * 2 && box[3] == 255, $"box {string.Join(' ', box.ToArray())}");
    }

    /// <summary>With enough rights, a picture that is saved as /dev/null would otherwise replace the device for all programs.</summary>
    [Fact]
    public void A_picture_is_written_into_an_empty_file_instead_of_replacing_it()
    {
        var file = Path.Combine(AppContext.BaseDirectory, "empty.png");
        File.WriteAllBytes(file, []);
        using (var same = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete))
        {
            new PictureFiles().SavePng(file, new byte[12], 2, 2);
            Assert.Equal(2, ImageResult.FromStream(same).Width);
        }
        File.Delete(file);
    }

    static void Fill(Scene s, Texture map)
    {
        s.Create("Sun").Add<Sun>(sun => sun.Transform.Rotation = Rotations.Look(new Vector3(1, -1.2f, 0.2f)));
        s.Create("Eye").Add<Camera>(c => c.Transform.Place(new Vector3(0, 3, -10), Rotations.Euler(10, 0, 0)));
        s.Create("Map").Add<Camera>(c =>
        {
            c.Target = map;
            c.IsOrthographic = true;
            c.OrthographicSize = 40;
            c.Background = Color.Black;
            c.Transform.Place(new Vector3(0, 50, 0), Rotations.Euler(90, 0, 0));
        });
        s.Create("Letter").Add<WorldText>(t =>
        {
            t.Text = "I";
            t.Size = 6;
            t.Color = Color.Hex("ffff00");
            t.Transform.Position = new Vector3(-4, 2, 0);
        });
        Show(s, Flat(new Vector3(0, 0, 0), 60, Color.Hex("4c9a2a")), bias: 1);
        Show(s, Flat(new Vector3(0, 0, 0), 0.5f, Color.White), bias: 2);
        Show(s, Flat(new Vector3(0, 0.5f, 70), 60, Color.Hex("2040e0")), bias: 3);
        Show(s, Box(new Vector3(0, 1, 0), Color.Hex("d02020")), bias: 0);
    }

    static void Show(Scene s, Mesh mesh, int bias) =>
        s.Create("Thing").Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = new Material(Shaders.Lit) { DepthBias = bias };
        });

    static Mesh Flat(Vector3 center, float size, Color color) => Filled(
        color,
        [
            center + new Vector3(-size, 0, -60), center + new Vector3(-size, 0, 60),
            center + new Vector3(size, 0, 60), center + new Vector3(size, 0, -60)
        ],
        [0, 1, 2, 0, 2, 3]);

    static Mesh Box(Vector3 center, Color color)
    {
        var corners = new Vector3[8];
        for (var i = 0; i < 8; i++)
            corners[i] = center + new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i >> 2) * 2 - 1);
        return Filled(
            color,
            corners,
            [0, 2, 3, 0, 3, 1, 4, 5, 7, 4, 7, 6, 0, 4, 6, 0, 6, 2, 1, 3, 7, 1, 7, 5, 2, 6, 7, 2, 7, 3, 0, 1, 5, 0, 5, 4]);
    }

    /// <summary>The mesh has no normals, so the renderer uses the directions of its faces.</summary>
    static Mesh Filled(Color color, Vector3[] corners, int[] triangles)
    {
        var mesh = new Mesh { Positions = corners, Triangles = triangles, Colors = [.. corners.Select(_ => color)] };
        mesh.RecalculateBounds();
        return mesh;
    }

    static UiPicture Interface(Texture map)
    {
        var ui = new UiPicture();
        ui.Vertices.AddRange([
            new(new(Width - 40, Height), new(0, 0), uint.MaxValue), new(new(Width, Height), new(1, 0), uint.MaxValue),
            new(new(Width, Height - 40), new(1, 1), uint.MaxValue), new(new(Width - 40, Height - 40), new(0, 1), uint.MaxValue)]);
        ui.Indices.AddRange([0, 1, 2, 0, 2, 3]);
        ui.Draws.Add(new UiDraw(map, 0, 6, new Vector4(0, 0, Width, Height)));
        return ui;
    }
}
