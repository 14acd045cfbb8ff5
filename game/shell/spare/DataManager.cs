/*
 * Keeps two numbers as a JSON dictionary of names to floats, held in memory and saved through a
 * PlayerFile. The first access to Stored runs Read, which creates the file object and fills the
 * dictionary, and later accesses reuse it. Initialize runs in the first frame and stores a default
 * for each missing key. A change goes into the dictionary first, and then the file object is told
 * of it.
 */
using System.Globalization;
using System.Text.Json;

namespace Streethaul.Shell;

public enum PersistentDataKeys
{
    TruckWear,
    TutorialStepComplete,
}

/// <summary>Stores two values of this machine outside the saved game. The player's progress is stored in the save file.</summary>
public sealed class DataManager : Singleton<DataManager>
{
    readonly Dictionary<PersistentDataKeys, float> defaultSaveValues = new()
    {
        [PersistentDataKeys.TruckWear] = 1,
        [PersistentDataKeys.TutorialStepComplete] = 1,
    };

    Dictionary<string, float>? stored;
    PlayerFile? file;

    public DataManager() => dontDestroy = true;

    /// <summary>The file is read when a value is first needed, which may be before the first frame.</summary>
    Dictionary<string, float> Stored => stored ??= Read();

    protected override void FirstFrame() => Initialize();

    public void Initialize()
    {
        foreach (var (key, value) in defaultSaveValues)
        {
            if (Stored.ContainsKey(key.ToString()))
                continue;
            Log.Info(string.Create(CultureInfo.InvariantCulture, $"[DataManager] Initializing {key} to value: {value}"));
            Store(key, value);
        }
    }

    public void SetData(PersistentDataKeys key, object value)
    {
        if (key == PersistentDataKeys.TruckWear)
            Store(key, (float)value);
        else if (key == PersistentDataKeys.TutorialStepComplete)
            Store(key, (int)value);
    }

    public void LoadData(PersistentDataKeys key, out object? value)
    {
        // A key that isn't stored yet gives its default, which is not saved here.
        var number = Stored.GetValueOrDefault(key.ToString(), defaultSaveValues.GetValueOrDefault(key));
        value = key switch
        {
            PersistentDataKeys.TruckWear => number,
            PersistentDataKeys.TutorialStepComplete => (int)number,
            _ => null,
        };
    }

    void Store(PersistentDataKeys key, float value)
    {
        // This access must come first: it runs Read if nothing has been read yet, and Read sets
        // the file used below.
        Stored[key.ToString()] = value;
        file!.Change();
    }

    Dictionary<string, float> Read()
    {
        // The lambda takes the dictionary when it is called, so it includes later changes. It uses
        // the field because the property would call Read again while the field is still null.
        file = new PlayerFile(Host, "preferences.json", "Your progress", () => JsonSerializer.Serialize(stored ?? []))
        {
            BelongsToCompany = true,
            IsRecord = true,
        };
        return file.Read(static text => JsonSerializer.Deserialize<Dictionary<string, float>>(text)) ?? [];
    }
}
