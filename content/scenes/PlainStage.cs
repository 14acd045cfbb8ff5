using Streethaul.Engine;

namespace Streethaul.Content;

/// <summary>Sunlight and plain ground for scenes without a simulated city.</summary>
static class PlainStage
{
    public static void AddSun(Scene scene, Action<Sun>? set = null)
    {
        var sun = scene.Create("Sun");
        sun.Transform.Rotation = Rotations.Look(new(0.35f, -0.72f, 0.5f));
        sun.Add<Sun>(s => set?.Invoke(s));
    }

    public static void AddAsphalt(Scene scene) => AddGround(scene, 200, height: 0, Color.Hex("8b8f94"));

    /// <summary>Adds a lawn a little below height 0, so that flat things at height 0 lie on it.</summary>
    public static void AddLawn(Scene scene) => AddGround(scene, 400, height: -0.1f, Color.Hex("8fb560"));

    /// <param name="size">Metres from the origin to the edge. In the north, where cameras look, it is half as much again.</param>
    static void AddGround(Scene scene, float size, float height, Color color)
    {
        var ground = new MeshBuilder();
        var north = size * 1.5f;
        ground.Quad(new(-size, height, -size), new(-size, height, north), new(size, height, north), new(size, height, -size), color);
        scene.Create("Ground").Add<MeshRenderer>(r =>
        {
            r.Mesh = ground.ToMesh("Ground");
            r.Material = CityMaterials.Plain;
        });
    }
}
