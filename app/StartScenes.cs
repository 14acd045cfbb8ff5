using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;

namespace Streethaul.App;

/// <summary>All scenes in which the program can start: those of the game and those of the samples.</summary>
public static class StartScenes
{
    public static readonly IReadOnlyDictionary<string, Action<Scene>> All =
        new Dictionary<string, Action<Scene>>([.. Scenes.All, .. SampleScenes.All]);

    public static void Define(Host host)
    {
        Scenes.Define(host);
        SampleScenes.Define(host);
    }
}
