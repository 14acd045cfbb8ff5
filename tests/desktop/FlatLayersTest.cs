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
        using var host = new Host();
        using var window = new GameWindow("Test", Size, Size, isHidden: true);
        var renderer = new Renderer(window.Gl, isSoftware: false);
        VisibleWorld.Of(host).WindowSize = window.Size;
        GraphicsSettings.Of(host).Quality = 1;
        host.Load("Test", Fill);
        host.Step(0.02f);
        renderer.Draw(new PictureTaker().Take(host));
        var picture = Screenshot.Take(window.Gl, Size, Size);

        var holes = Enumerable.Range(0, Size * Size).Count(i => picture[i * 3 + 1] < 128);
        Assert.True(holes == 0, $"The street shows through at {holes} of {Size * Size} pixels.");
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
