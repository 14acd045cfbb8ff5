using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>Names and numbers of the scenes that samples can lead to.</summary>
public static class SceneHelper
{
    /// <summary>Without folder and ending, should the list name files. Empty for a number without a scene.</summary>
    public static string NameFromIndex(int BuildIndex) =>
        System.IO.Path.GetFileNameWithoutExtension(SceneList.Of(Host.Current!).NameOf(BuildIndex)) ?? "";

    /// <summary>-1 for none.</summary>
    public static int SceneIndexFromName(string sceneName)
    {
        int count = SceneList.Of(Host.Current!).Names.Count;
        for (int i = 0; i < count; i++)
            if (NameFromIndex(i) == sceneName)
                return i;
        return -1;
    }
}
