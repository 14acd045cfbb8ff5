using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content;

/// <summary>Four blocks, with streets round and between them.</summary>
static class CarsTown
{
    /// <summary>Metres from the middle to the outer streets.</summary>
    public const float Reach = 110;
    const float HalfStreet = 4.5f;

    public static List<RuntimeSegmentCustom> Roads() => RawRoadBuild.Run(new RawRoadSettings { ObjectPoolSize = 0 }, Streets());

    static List<RoadSceneUtils.RawPathData> Streets()
    {
        var streets = new List<RoadSceneUtils.RawPathData>();
        for (var at = -Reach; at <= Reach; at += Reach)
        {
            streets.Add(new([new(-Reach, 0, at), new(Reach, 0, at)]));
            streets.Add(new([new(at, 0, -Reach), new(at, 0, Reach)]));
        }
        return streets;
    }

    public static void Show(Scene scene)
    {
        var sun = scene.Create("Sun");
        sun.Transform.Rotation = Rotations.Look(new(0.35f, -0.72f, 0.5f));
        sun.Add<Sun>();
        var eye = scene.Create("Camera");
        eye.Transform.Place(new(-28, 24, -38), Rotations.Look(new(28, -22, 38)));
        eye.Add<Camera>(c => c.Effects = new ScreenEffects());

        var ground = scene.Create("Ground");
        ground.Layer = Layers.Ground;
        ground.Add<BoxCollider>(c => (c.Center, c.Size) = (new(0, -1, 0), new(1000, 2, 1000)));
        var m = new MeshBuilder();
        AddFlat(m, 500, 500, default, -0.04f, Color.Hex("8fb560"));
        for (var at = -Reach; at <= Reach; at += Reach)
        {
            AddFlat(m, Reach + HalfStreet, HalfStreet, new(0, 0, at), -0.02f, Color.Hex("70757c"));
            AddFlat(m, HalfStreet, Reach + HalfStreet, new(at, 0, 0), -0.01f, Color.Hex("70757c"));
        }
        ground.Add<MeshRenderer>(r => (r.Mesh, r.Material) = (m.ToMesh("Town"), CityMaterials.Plain));
    }

    static void AddFlat(MeshBuilder m, float x, float z, Vector3 middle, float height, Color color)
    {
        middle.Y = height;
        m.Quad(middle + new Vector3(-x, 0, -z), middle + new Vector3(-x, 0, z), middle + new Vector3(x, 0, z), middle + new Vector3(x, 0, -z), color);
    }
}
