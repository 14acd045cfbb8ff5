using Streethaul.Features;

namespace Streethaul.Content;

/// <summary>Shapes that the geometry tools make of outlines and lines, with debug lines on. To try a shape, change it here.</summary>
static class ShapesScene
{
    static readonly Vector3[] course = [new(-50, 0, -8), new(-30, 0, 24), new(2, 0, 20), new(14, 0, 52), new(48, 0, 52)];

    public static void Fill(Scene scene)
    {
        DebugDraw.IsOn = true;
        PlainStage.AddSun(scene);
        var camera = scene.Create("Camera");
        camera.Transform.Place(new(0, 62, -62), Rotations.Look(new(0, -0.8f, 1)));
        camera.Add<Camera>();
        PlainStage.AddLawn(scene);
        AddBlock(scene);
        AddRibbon(scene);
        AddBuildings(scene);
    }

    /// <summary>Adds a block with a hole: an outline that is extruded upwards.</summary>
    static void AddBlock(Scene scene)
    {
        var block = scene.Create("Block");
        block.Transform.Position = new(-34, 0, -16);
        block.Transform.LocalScale = new(4);
        block.Add<PolygonMeshGenerator>().test();
        scene.Host.Find("ExtrudedPolygon")!.Add<DebugMesh>(d => d.renderDistance = 200);
    }

    static void AddRibbon(Scene scene)
    {
        var ribbon = scene.Create("Ribbon");
        ribbon.Add<MeshRenderer>(r => r.Material = new Material(Shaders.Unlit) { IsTransparent = true });
        ribbon.Add<ArrowLineMeshTest>(a =>
        {
            a.points = course;
            a.settings = LineMeshSettings.Default with { width = 5, color = Color.Hex("ffc646"), cornerAlpha = 0.4f };
        });
    }

    /// <summary>Adds ready-made buildings along the walls of an outline.</summary>
    static void AddBuildings(Scene scene)
    {
        var bench = scene.Create("Buildings");
        bench.Transform.Position = new(8, 0, -26);
        bench.Add<PremadeBuildingTestBench>(b => b.configuration = new PremadeBuildingConfiguration
        {
            heightBands =
            [
                new()
                {
                    maxHeight = 12,
                    footprints =
                    [
                        new() { spawnClass = SpawnClass.PremadeBuildingLowSmall, width = 5, depth = 6 },
                        new() { spawnClass = SpawnClass.PremadeBuildingLowMedium, width = 9, depth = 7 },
                        new() { spawnClass = SpawnClass.PremadeBuildingLowLarge, width = 14, depth = 8 },
                    ],
                },
            ],
        });
    }
}
