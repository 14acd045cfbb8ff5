/*
 * Sets up a model of each kind far from the map, points a slanted orthographic camera at it and
 * lets that camera draw into a texture, which becomes the sprite. Once the picture is drawn, the
 * model is destroyed, and the camera goes with it as its child.
 */
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Draws an icon for each kind of tile, by taking a picture of one far away from the map.</summary>
static class TileIcons
{
    const int Size = 128;
    const float Apart = 100, Distance = 60;

    static readonly Vector3 studio = new(-5000, 0, 0);
    static readonly Quaternion view = Rotations.Look(new(0.35f, -1, 0.6f));

    public static TileGridViewIconData Draw(Scene scene, IEnumerable<TileKind> kinds)
    {
        var icons = new TileGridViewIconData();
        // The number of finished icons gives the place: x is -5000, then -4900, then -4800. Names
        // must differ, or a later icon replaces an earlier one.
        foreach (var kind in kinds)
            icons.Data[kind.Name] = Draw(scene, kind, studio + Vector3.UnitX * (icons.Data.Count * Apart));
        return icons;
    }

    static Sprite Draw(Scene scene, TileKind kind, Vector3 place)
    {
        var model = scene.Create($"Icon of {kind.Name}");
        kind.Show(model);
        model.Transform.Position = place;
        var eye = scene.Create("Camera", model);
        eye.Transform.Place(place - Vector3.Transform(Vector3.UnitZ, view) * Distance, view);
        var picture = new Texture(Size, Size) { Name = model.Name, IsRenderTarget = true };
        picture.Drawn = _ => model.Destroy();
        eye.Add<Camera>(c =>
        {
            c.Target = picture;
            c.Background = Look.Button;
            c.IsOrthographic = true;
            // The longer side decides: a kind of 1 by 2 cells gets 14.5 * 2 = 29.
            c.OrthographicSize = 14.5f * Math.Max(kind.Cells.X, kind.Cells.Y);
            c.Far = 2 * Distance;
        });
        return Sprite.Of(picture);
    }
}
