namespace Streethaul.Content;

/// <summary>Every scene by the name that players and code ask for.</summary>
public static class Scenes
{
    public static readonly IReadOnlyDictionary<string, Action<Scene>> All = new Dictionary<string, Action<Scene>>
    {
        ["street"] = StreetScene.Fill,
    };

    public static void Define(Host host)
    {
        foreach (var (name, fill) in All) host.DefineScene(name, fill);
    }
}
