using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Sim.Samples;

/// <summary>Converts between the names and the indexes of scenes in the <see cref="SceneList"/>.</summary>
public static class SceneHelper
{
    /// <summary>
    /// Removes the folder and the extension if the list contains file names. Returns an empty text for an index without a scene.
    /// </summary>
    public static string NameFromIndex(int BuildIndex) =>
        System.IO.Path.GetFileNameWithoutExtension(SceneList.Of(Host.Current!).NameOf(BuildIndex)) ?? "";

    /// <summary>Returns -1 for an unknown name.</summary>
    public static int SceneIndexFromName(string sceneName)
    {
        var count = SceneList.Of(Host.Current!).Names.Count;
        for (var i = 0; i < count; i++)
            if (NameFromIndex(i) == sceneName)
                return i;
        return -1;
    }
}
