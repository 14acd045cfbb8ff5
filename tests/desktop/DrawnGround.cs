using System.Numerics;
using Streethaul.Content;
using Streethaul.Desktop;
using Streethaul.Engine;

namespace Streethaul.Tests;

/// <summary>Draws a lawn and what lies on it with the real renderer, seen from above at an angle.</summary>
static class DrawnGround
{
    const int Width = 320, Height = 180;

    /// <summary>Draws the scene, and returns a function for the colour at a point of the world.</summary>
    public static Func<Vector3, Color> Draw(Action<Scene> fill)
    {
        using var host = new Host();
        using var window = new GameWindow("Test", Width, Height, isHidden: true);
        VisibleWorld.Of(host).WindowSize = window.Size;
        host.Load("Test", scene =>
        {
            scene.Create("Sun").Add<Sun>(sun => sun.Transform.Rotation = Rotations.Look(new Vector3(0.2f, -1, 0.2f)));
            scene.Create("Eye").Add<Camera>(c => c.Transform.Place(new Vector3(0, 25, -25), Rotations.Euler(45, 0, 0)));
            Lay(scene, CityMaterials.Ground, -60, 60, Color.White);
            fill(scene);
        });
        for (var frame = 0; frame < 2; frame++)
            host.Step(0.02f);
        var picture = new PictureTaker().Take(host);
        new Renderer(window.Gl, isSoftware: false).Draw(picture);
        var pixels = Screenshot.Take(window.Gl, Width, Height);
        var toScreen = picture.Views[^1].ViewProjection;
        return place =>
        {
            var clip = Vector4.Transform(place, toScreen);
            var first = 3 * ((int)((1 - clip.Y / clip.W) / 2 * Height) * Width + (int)((1 + clip.X / clip.W) / 2 * Width));
            return new(pixels[first] / 255f, pixels[first + 1] / 255f, pixels[first + 2] / 255f);
        };
    }

    public static void Lay(Scene scene, Material material, float west, float east, Color color, float y = 0)
    {
        var m = new MeshBuilder();
        m.Quad(new(west, y, -60), new(west, y, 60), new(east, y, 60), new(east, y, -60), color);
        scene.Create("Strip").Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("Strip");
            r.Material = material;
            r.CastsShadow = false;
        });
    }
}
