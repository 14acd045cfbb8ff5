using Streethaul.Content;
using Streethaul.Content.Samples;
using Streethaul.Engine;

namespace Streethaul.App;

/// <summary>Where the program can start: in the game, or in one of the samples beside it.</summary>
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
