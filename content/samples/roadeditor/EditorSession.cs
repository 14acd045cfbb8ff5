using System.Text;

namespace Streethaul.Content.Samples;

/// <summary>
/// Everything that the editor keeps when its scene is loaded again: the saved network, the steps that can be undone, and the view.
/// </summary>
sealed class EditorSession : IDisposable
{
    const int MostSteps = 50;

    readonly Host host;
    readonly DelayedFile file;
    readonly List<string> steps = [];
    bool isDamaged;

    EditorSession(Host host)
    {
        this.host = host;
        file = new DelayedFile(host, PrepareFile, () => Encoding.UTF8.GetBytes(Network ?? ""));
        if (FilePath is { } path && File.Exists(path))
            Read(path);
    }

    /// <summary>The network as text, written by <see cref="NetworkText"/>. Null until the editor is opened for the first time.</summary>
    public string? Network { get; private set; }

    /// <summary>Whether the scene shows the finished town for driving, instead of the tools.</summary>
    public bool IsDriving { get; set; }

    /// <summary>The mistakes that were found when the user last tried to drive.</summary>
    public IReadOnlyList<TownMistake> Mistakes { get; set; } = [];

    /// <summary>A message that is shown when the editor is loaded.</summary>
    public string News { get; set; } = "";

    public Vector3? ViewPlace { get; set; }
    public float ViewHeight { get; set; } = EditorView.FirstHeight;
    public int Tool { get; set; }
    public string[] Selection { get; set; } = [];

    public EditorPreferences Preferences { get; } = new();
    public bool CanUndo => steps.Count > 0;

    string? FilePath =>
        host.Service<PersistentFolder>() is { } folder ? System.IO.Path.Combine(folder.Path, "roads", "network.json") : null;

    string? DamagedPath => System.IO.Path.ChangeExtension(FilePath, ".damaged.json");

    public static EditorSession Of(Host host) => host.ServiceOrNew(static host => new EditorSession(host));

    /// <summary>Saves the network as a new step that can be undone. Does nothing if it hasn't changed.</summary>
    public void SaveStep(string network)
    {
        if (network == Network)
            return;
        if (Network is not null)
            steps.Add(Network);
        if (steps.Count > MostSteps)
            steps.RemoveAt(0);
        Replace(network);
    }

    /// <summary>Undoes the last step.</summary>
    public void Undo()
    {
        var last = steps[^1];
        steps.RemoveAt(steps.Count - 1);
        Replace(last);
    }

    void Replace(string network)
    {
        Network = network;
        file.Change();
    }

    // ---- the file ----

    void Read(string path)
    {
        try
        {
            Network = File.ReadAllText(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            RejectSavedNetwork($"their file can't be opened ({e.Message})");
        }
    }

    /// <summary>Called if the saved network can't be read. Its file is renamed, so that the next save doesn't overwrite it.</summary>
    public void RejectSavedNetwork(string reason)
    {
        Log.Warning($"Your roads can't be read, because {reason}. Their file is kept as {DamagedPath}");
        News = $"Your roads can't be read. Their file is kept as {System.IO.Path.GetFileName(DamagedPath)}";
        Network = null;
        isDamaged = true;
    }

    string? PrepareFile()
    {
        if (FilePath is { } path && isDamaged && File.Exists(path))
            File.Move(path, DamagedPath!, overwrite: true);
        isDamaged = false;
        return FilePath;
    }

    public void Dispose() => file.Write();
}
