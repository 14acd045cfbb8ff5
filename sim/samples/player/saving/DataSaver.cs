namespace Streethaul.Sim.Samples;

/// <summary>
/// Saves records in the player's folder. It reads them when it is enabled. It writes them when it is disabled, when the game ends, and soon
/// after each <see cref="Change"/>.
/// </summary>
public sealed class DataSaver : SceneComponent
{
    /// <summary>The first part of the files' names. Only letters and digits are allowed.</summary>
    public string persisterName = "";

    /// <summary>Each record has a file of its own. The record's index in this list is the second part of the file's name.</summary>
    public List<AssetRecord> objectsToPersist = [];

    readonly List<PlayerFile> files = [];

    protected override void TurnedOn() => Load();
    protected override void TurnedOff() => Save();
    protected override void AppQuitting() => Save();

    public void Load()
    {
        OpenFiles();
        for (var i = 0; i < files.Count; i++)
            files[i].ReadBytes(bytes =>
            {
                RecordText.Read(objectsToPersist[i], SavedTextFile.Read(bytes));
                return bytes;
            });
    }

    /// <summary>Call it after a change that the player would miss. So he reads it in time if it can't be saved.</summary>
    public void Change()
    {
        OpenFiles();
        files.ForEach(static file => file.Change());
    }

    public void Save()
    {
        Change();
        files.ForEach(static file => file.Write());
    }

    /// <summary>Opens the files of records that were added to the list since the last call.</summary>
    void OpenFiles()
    {
        if (persisterName == "" || !persisterName.All(char.IsAsciiLetterOrDigit))
        {
            Log.Error($"DataSaver. '{persisterName}' isn't a valid file name");
            return;
        }
        for (var i = files.Count; i < objectsToPersist.Count; i++)
        {
            var index = i;
            byte[] GetBytes() => SavedTextFile.Write(TextOf(objectsToPersist[index]));
            files.Add(new PlayerFile(Host, $"{persisterName}_{i}.pso", "Your earnings", GetBytes));
            files[i].Reserve();
        }
    }

    static string TextOf(AssetRecord record)
    {
        try
        {
            return RecordText.Write(record);
        }
        catch (Exception e) when (e is NotSupportedException or InsufficientExecutionStackException) // the latter if data contains itself
        {
            throw new NotSupportedException($"{record.GetType().Name} '{record.Name}': {e.Message}", e);
        }
    }
}
