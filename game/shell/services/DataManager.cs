/*
 * Keeps two numbers as a JSON dictionary of names to floats in the company folder, with a copy in
 * memory that answers reads. The first frame calls Initialize, which reads the file and then
 * stores a default for each key it lacks. SetData changes the copy and rewrites the whole file at
 * once, while LoadData looks only at the copy. Until Initialize has run, that copy holds nothing
 * from the file, so LoadData falls back to the defaults.
 */
using System.Globalization;
using System.Text.Json;

namespace Streethaul.Shell;

/// <summary>
/// The member names are the keys in the JSON file. After a renaming, the old entry is no longer
/// found and the default is stored under the new name.
/// </summary>
public enum PersistentDataKeys
{
    TruckWear,
    TutorialStepComplete,
}

/// <summary>Stores two values of this machine outside the saved game. The player's progress is stored in the save file.</summary>
public sealed class DataManager : Singleton<DataManager>
{
    const string FileName = "preferences.json";

    readonly Dictionary<PersistentDataKeys, float> defaultSaveValues = new()
    {
        [PersistentDataKeys.TruckWear] = 1,
        [PersistentDataKeys.TutorialStepComplete] = 1,
    };

    Dictionary<string, float> stored = [];

    public DataManager() => dontDestroy = true;

    string? Path => Host.Service<PersistentFolder>()?.CompanyPath is { } folder ? System.IO.Path.Combine(folder, FileName) : null;

    protected override void FirstFrame() => Initialize();

    public void Initialize()
    {
        Read();
        foreach (var (key, value) in defaultSaveValues)
        {
            if (stored.ContainsKey(key.ToString()))
                continue;
            Log.Info(string.Create(CultureInfo.InvariantCulture, $"[DataManager] Initializing {key} to value: {value}"));
            Store(key, value);
        }
    }

    public void SetData(PersistentDataKeys key, object value)
    {
        // The boxed type must match exactly, as unboxing doesn't convert: a float for TruckWear,
        // an int for TutorialStepComplete. An int 1 for TruckWear throws an InvalidCastException.
        if (key == PersistentDataKeys.TruckWear)
            Store(key, (float)value);
        else if (key == PersistentDataKeys.TutorialStepComplete)
            Store(key, (int)value);
    }

    public void LoadData(PersistentDataKeys key, out object? value)
    {
        var number = stored.GetValueOrDefault(key.ToString(), defaultSaveValues.GetValueOrDefault(key));
        value = key switch
        {
            PersistentDataKeys.TruckWear => number,
            PersistentDataKeys.TutorialStepComplete => (int)number,
            _ => null,
        };
    }

    /// <summary>Reads the file. A damaged file is ignored.</summary>
    void Read()
    {
        if (Path is not { } path || !File.Exists(path))
            return;
        try
        {
            stored = JsonSerializer.Deserialize<Dictionary<string, float>>(File.ReadAllText(path)) ?? [];
        }
        catch (JsonException e)
        {
            Log.Warning($"{path} can't be read: {e.Message}");
        }
    }

    void Store(PersistentDataKeys key, float value)
    {
        stored[key.ToString()] = value;
        // Without a company folder, the value is kept in memory only.
        if (Path is not { } path)
            return;
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
        AtomicFiles.Write((path, JsonSerializer.SerializeToUtf8Bytes(stored)));
    }
}
