using System.Text.Json;

namespace Streethaul.Engine;

/// <summary>Short texts that one player's choices leave on this machine, in a file of their own. Without a folder they last as long as the host.</summary>
public sealed class Preferences : IDisposable
{
    const string FileName = "choices.json";

    /// <summary>Seconds from a change to the file: a slider that is dragged changes a text in every frame.</summary>
    const float Rest = 1;

    readonly Host host;
    readonly Dictionary<string, string> texts;
    bool isChanged;

    Preferences(Host host)
    {
        this.host = host;
        texts = Read();
    }

    string? FilePath => host.Service<PersistentFolder>() is { } folder ? Path.Combine(folder.Path, FileName) : null;

    public static Preferences Of(Host host)
    {
        if (host.Service<Preferences>() is { } known) return known;
        var made = new Preferences(host);
        host.SetService(made);
        return made;
    }

    /// <summary>Null for a text that isn't there. Setting null takes it out.</summary>
    public string? this[string key]
    {
        get => texts.GetValueOrDefault(key);
        set
        {
            if (this[key] == value) return;
            if (value is null) texts.Remove(key);
            else texts[key] = value;
            if (!isChanged) host.StartRoutine(WriteSoon());
            isChanged = true;
        }
    }

    System.Collections.IEnumerator WriteSoon()
    {
        yield return new WaitRealSeconds(Rest);
        Write();
    }

    /// <summary>A damaged file counts as none.</summary>
    Dictionary<string, string> Read()
    {
        if (FilePath is not { } path || !File.Exists(path)) return [];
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

    void Write()
    {
        if (!isChanged) return;
        isChanged = false;
        if (FilePath is not { } path) return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            WholeFiles.Write((path, JsonSerializer.SerializeToUtf8Bytes(texts)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} can't be written: {e.Message}");
        }
    }

    public void Dispose() => Write();
}
