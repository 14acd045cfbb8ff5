using System.Numerics;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Engine;
using Xunit;

namespace Streethaul.Tests;

[Collection("Window")]
public class FlatLayersTest
{
    const int Size = 160;

    [Fact]
    public void Paint_millimetres_above_a_street_has_no_holes_kilometres_from_the_origin()
    {
        var holes = CountPixels(Fill, static (green, _) => green < 128);
        Assert.True(holes == 0, $"The street shows through at {holes} of {Size * Size} pixels.");
    }

    /// <summary>The lawn reaches far behind the hills round the town.</summary>
    [Fact]
    public void The_lawn_does_not_cover_the_paving_of_a_town_that_is_seen_from_the_hills()
    {
        var holes = CountPixels(
            static s =>
            {
                var place = Town.UsualPlace;
                Vector3 eye = new(0, 240, 800);
                s.Create("Sun").Add<Sun>(static sun => sun.FogEnd = 5000);
                s.Create("Eye").Add<Camera>(c =>
                {
                    c.FieldOfView = 6;
                    c.Transform.Place(place + eye, Rotations.Look(-eye));
                });
                TownGround.AddFlatLawn(s.Create("Lawn"), place + new Vector3(150, 0, 100), 5600);
                var paving = new MeshBuilder();
                StreetPieces.Flat(paving, place.X - 250, place.X + 250, place.Z - 250, place.Z + 250, 0.0025f, Color.White);
                TownGround.Show(s, "Paving", paving, CityMaterials.Forecourt);
            },
            static (green, blue) => green > blue);
        Assert.True(holes == 0, $"The lawn shows through at {holes} of {Size * Size} pixels.");
    }

    /// <param name="isCounted">Whether a pixel with this much green and blue is one of them.</param>
    static int CountPixels(Action<Scene> fill, Func<byte, byte, bool> isCounted)
    {
        using var host = new Host();
        using var window = new GameWindow("Test", Size, Size, isHidden: true);
        var renderer = new Renderer(window.Gl, isSoftware: false);
        VisibleWorld.Of(host).WindowSize = window.Size;
        GraphicsSettings.Of(host).Quality = 1;
        host.Load("Test", fill);
        host.Step(0.02f);
        renderer.Draw(new PictureTaker().Take(host));
        var picture = Screenshot.Take(window.Gl, Size, Size);
        return Enumerable.Range(0, Size * Size).Count(i => isCounted(picture[i * 3 + 1], picture[i * 3 + 2]));
    }

    static void Fill(Scene s)
    {
        var place = new Vector3(-2345.6f, 0, 1987.3f);
        s.Create("Eye").Add<Camera>(c => c.Transform.Place(place + new Vector3(-8, 14, -30), Rotations.Euler(40, 17, 0)));
        Lay(s, place, 0, Color.Black);
        Lay(s, place + new Vector3(31.7f, 0, -12.9f), 0.0025f, Color.White);
    }

    static void Lay(Scene s, Vector3 place, float height, Color color)
    {
        var m = new MeshBuilder();
        for (var z = -200; z < 200; z += 4)
            m.Quad(new(-200, height, z), new(-200, height, z + 4), new(200, height, z + 4), new(200, height, z), color);
        var layer = s.Create("Layer");
        layer.Transform.Place(place, Rotations.Yaw(place.X));
        layer.Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("Layer");
            r.Material = new Material(Shaders.Unlit) { DepthBias = 5 };
        });
    }
}
