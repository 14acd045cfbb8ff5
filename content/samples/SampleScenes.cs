using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>All sample scenes, by the names with which players start them. The truck game itself doesn't use them.</summary>
public static class SampleScenes
{
    /// <summary>The menu that starts all other samples. When a sample ends, the player returns to it.</summary>
    public const string Menu = "samples";

    public static readonly IReadOnlyDictionary<string, Action<Scene>> All = new Dictionary<string, Action<Scene>>
    {
        [Menu] = SamplesScene.Fill,
        ["on-foot"] = static scene => GameplayScene.Fill(scene, "on-foot"),
        ["yard"] = static scene => GameplayScene.Fill(scene, "yard"),
        ["chase"] = static scene => GameplayScene.Fill(scene, "chase"),
        ["custom-roads"] = CustomRoadsScene.Fill,
        ["road-debugger"] = RoadDebuggerScene.Fill,
        ["steer"] = static scene => GameplayScene.Fill(scene, "steer"),
        ["own-controller"] = static scene => GameplayScene.Fill(scene, "own-controller"),
        ["free-camera"] = static scene => GameplayScene.Fill(scene, "free-camera"),
        ["splines"] = SplinesScene.Fill,
        ["spline-traffic"] = SplineTrafficScene.Fill,
        ["spline-pipes"] = SplinePipesScene.Fill,
        ["spline-swarm"] = SplineSwarmScene.Fill,
        ["tile-editor"] = TileEditorScene.Fill,
        [RoadEditorScene.Name] = RoadEditorScene.Fill,
    };

    const string Loading = "samples-loading";

    /// <summary>Defines all scenes, and numbers them. The menu has number 0.</summary>
    public static void Define(Host host)
    {
        foreach (var (name, fill) in All)
            host.DefineScene(name, name == Menu ? fill : LastSample.Remembering(name, fill));
        host.DefineScene(Loading, SampleLoadingScene.Fill);
        SceneList.Of(host).Names = [Menu, Loading, .. All.Keys.Where(static name => name != Menu)];
    }
}
