using System.Text.Json;

namespace Streethaul.Engine;

/// <summary>
/// The player's choices on this machine as short texts by name, saved in one file. Without a folder they are forgotten when the game ends.
/// </summary>
public sealed class Preferences : IDisposable
{
    const string FileName = "choices.json";

    readonly Host host;
    readonly Dictionary<string, string> texts;
    readonly DelayedFile file;

    Preferences(Host host)
    {
        this.host = host;
        texts = Read();
        file = new DelayedFile(host, () => FilePath, () => JsonSerializer.SerializeToUtf8Bytes(texts));
    }

    string? FilePath => host.Service<PersistentFolder>() is { } folder ? Path.Combine(folder.Path, FileName) : null;

    public static Preferences Of(Host host) => host.ServiceOrNew(static host => new Preferences(host));

    /// <summary>The text of this name, or null. Setting null removes it.</summary>
    public string? this[string key]
    {
        get => texts.GetValueOrDefault(key);
        set
        {
            if (this[key] == value)
                return;
            if (value is null)
                texts.Remove(key);
            else
                texts[key] = value;
            file.Change();
        }
    }

    /// <summary>Reads the saved choices. A damaged file counts as an empty one.</summary>
    Dictionary<string, string> Read()
    {
        if (FilePath is not { } path || !File.Exists(path))
            return [];
        try
        {
            return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path)) ?? [];
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be read: {e.Message}");
            return [];
        }
    }

    public void Dispose() => file.Write();
}
