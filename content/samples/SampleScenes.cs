namespace Streethaul.Content.Samples;

/// <summary>Every sample by the name that players ask for. The truck game knows none of them.</summary>
public static class SampleScenes
{
    public static readonly IReadOnlyDictionary<string, Action<Scene>> All = new Dictionary<string, Action<Scene>>
    {
        ["splines"] = SplinesScene.Fill,
        ["spline-traffic"] = SplineTrafficScene.Fill,
        ["spline-pipes"] = SplinePipesScene.Fill,
        ["spline-swarm"] = SplineSwarmScene.Fill,
    };
}
