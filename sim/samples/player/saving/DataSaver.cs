namespace Streethaul.Sim.Samples;

/// <summary>
/// Saves records in the player's folder. It reads them when it is enabled, and writes them when it is disabled and when the game ends.
/// </summary>
public sealed class DataSaver : SceneComponent
{
    const string Earned = "What you have earned here";

    /// <summary>The first part of the files' names. Only letters and digits are allowed.</summary>
    public string persisterName = "";

    /// <summary>Each record has a file of its own. The index in this list is the second part of its name.</summary>
    public List<AssetRecord> objectsToPersist = [];

    /// <summary>False while another running game saves the same records.</summary>
    bool mayWrite;

    bool HasValidName => persisterName != "" && persisterName.All(char.IsAsciiLetterOrDigit);

    protected override void TurnedOn()
    {
        Reserve();
        Load();
    }

    protected override void TurnedOff() => Save();
    protected override void AppQuitting() => Save();

    void Reserve()
    {
        mayWrite = !HasValidName || Host.Service<PersistentFolder>() is not { } folder
            || PlayerFiles.Of(Host).Reserve(System.IO.Path.Combine(folder.Path, persisterName + ".lock"));
        if (!mayWrite)
            Notices.Of(Host).Say("This game is open twice, so what you earn here won't be kept.");
    }

    public void Load() => ForEachFile(static (record, path) =>
    {
        if (System.IO.File.Exists(path))
            RecordText.Read(record, SavedTextFile.Read(System.IO.File.ReadAllBytes(path)));
    },
    (path, _) => $"{Earned} can't be read. The file is kept as {System.IO.Path.GetFileName(DamagedFiles.Keep(path, path))}.");

    public void Save()
    {
        if (!mayWrite)
            return;
        ForEachFile(static (record, path) =>
        {
            System.IO.Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
            AtomicFiles.Write((path, SavedTextFile.Write(RecordText.Write(record))));
        },
        static (_, folder) => folder.ExplainFailure(Earned));
    }

    /// <summary>If a record can't be saved or its file is damaged, the player is told, and the other records are still handled.</summary>
    /// <param name="explain">Called after an error with the file's path. Returns the sentence for the player.</param>
    void ForEachFile(Action<AssetRecord, string> action, Func<string, PersistentFolder, string> explain)
    {
        if (Host.Service<PersistentFolder>() is not { } folder)
            return;
        if (!HasValidName)
        {
            Log.Error($"DataSaver. '{persisterName}' isn't a valid file name");
            return;
        }
        for (int i = 0; i < objectsToPersist.Count; i++)
        {
            var record = objectsToPersist[i];
            string path = $"{folder.Path}/{persisterName}_{i}.pso";
            try
            {
                action(record, path);
            }
            catch (Exception e) when (e is FormatException or NotSupportedException or System.IO.IOException or UnauthorizedAccessException
                or InvalidOperationException) // thrown for data that contains itself
            {
                Log.Warning($"DataSaver. {record.GetType().Name} '{record.Name}', {path}: {e.Message}");
                Notices.Of(Host).Say(explain(path, folder));
            }
        }
    }
}
