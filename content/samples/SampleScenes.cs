using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Every sample by the name that players ask for. The truck game knows none of them.</summary>
public static class SampleScenes
{
    public static readonly IReadOnlyDictionary<string, Action<Scene>> All = new Dictionary<string, Action<Scene>>
    {
        ["on-foot"] = static scene => GameplayScene.Fill(scene, "on-foot"),
        ["chase"] = static scene => GameplayScene.Fill(scene, "chase"),
        ["custom-roads"] = CustomRoadsScene.Fill,
        ["road-debugger"] = RoadDebuggerScene.Fill,
        ["splines"] = SplinesScene.Fill,
        ["spline-traffic"] = SplineTrafficScene.Fill,
        ["spline-pipes"] = SplinePipesScene.Fill,
        ["spline-swarm"] = SplineSwarmScene.Fill,
        ["tile-editor"] = TileEditorScene.Fill,
    };

    const string Loading = "samples-loading";

    /// <summary>Also tells where samples lead back to.</summary>
    public static void Define(Host host)
    {
        foreach (var (name, fill) in All) host.DefineScene(name, fill);
        host.DefineScene(Loading, SampleLoadingScene.Fill);
        SceneList.Of(host).Names = [Scenes.Title, Loading, .. All.Keys];
    }
}
