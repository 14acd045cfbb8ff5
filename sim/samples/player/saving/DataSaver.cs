namespace Streethaul.Sim.Samples;

/// <summary>
/// Keeps records in the player's folder: reads them when it is switched on, and writes them when it is switched off and when the game ends.
/// </summary>
public sealed class DataSaver : SceneComponent
{
    /// <summary>The files' common name: letters and digits.</summary>
    public string persisterName = "";

    /// <summary>Each has a file that is numbered by its place here.</summary>
    public List<AssetRecord> objectsToPersist = [];

    protected override void TurnedOn() => Load();
    protected override void TurnedOff() => Save();
    protected override void AppQuitting() => Save();

    public void Load() => ForEachFile(static (record, path) =>
    {
        if (System.IO.File.Exists(path))
            RecordText.Read(record, TextFile.Read(System.IO.File.ReadAllBytes(path)));
    });

    public void Save() => ForEachFile(static (record, path) =>
    {
        System.IO.Directory.CreateDirectory(System.IO.Path.GetDirectoryName(path)!);
        WholeFiles.Write((path, TextFile.Write(RecordText.Write(record))));
    });

    /// <summary>A record that can't be saved, or whose file is damaged, is named in the log, and the others go on.</summary>
    void ForEachFile(Action<AssetRecord, string> action)
    {
        if (Host.Service<PersistentFolder>() is not { Path: var folder })
            return;
        if (persisterName == "" || !persisterName.All(char.IsAsciiLetterOrDigit))
        {
            Log.Error($"DataSaver. '{persisterName}' can't be the name of a file");
            return;
        }
        for (int i = 0; i < objectsToPersist.Count; i++)
        {
            var record = objectsToPersist[i];
            string path = $"{folder}/{persisterName}_{i}.pso";
            try
            {
                action(record, path);
            }
            catch (Exception e) when (e is FormatException or NotSupportedException or System.IO.IOException or UnauthorizedAccessException)
            {
                Log.Warning($"DataSaver. {record.GetType().Name} '{record.Name}', {path}: {e.Message}");
            }
        }
    }
}
