namespace Streethaul.Content;

/// <summary>The ready-made job of each place on the built-in map, read from files. ./tools/jobs writes them.</summary>
public sealed class StoredJobs : IGameResources
{
    static readonly string folder = Path.Combine(AppContext.BaseDirectory, "files", "jobs");

    public static string NameFor(eLocation place) => $"testMission-{place}";

    public byte[]? Load(string resourcePath)
    {
        var file = Path.Combine(folder, resourcePath + ".dat");
        return File.Exists(file) ? File.ReadAllBytes(file) : null;
    }
}
