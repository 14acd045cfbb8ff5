using System.Text;

namespace Streethaul.Content.Samples;

/// <summary>
/// What lasts while the editor's scene is loaded anew: the network as it was
/// written last, the steps that can be taken back, and where one looked.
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
        file = new DelayedFile(host, FindPlace, () => Encoding.UTF8.GetBytes(Network ?? ""));
        if (FilePath is { } path && File.Exists(path))
            Read(path);
    }

    /// <summary>As <see cref="NetworkText"/> writes it. Null before anything was laid.</summary>
    public string? Network { get; private set; }

    /// <summary>The scene shows the finished town, not the tools.</summary>
    public bool IsDriving { get; set; }

    /// <summary>What is wrong with the network, found when one wanted to drive.</summary>
    public IReadOnlyList<TownMistake> Mistakes { get; set; } = [];

    /// <summary>Is said on the screen once the editor is there.</summary>
    public string News { get; set; } = "";

    public Vector3? ViewPlace { get; set; }
    public float ViewHeight { get; set; } = EditorView.FirstHeight;
    public int Tool { get; set; }
    public string[] Selection { get; set; } = [];

    public EditorHabits Habits { get; } = new();
    public bool CanUndo => steps.Count > 0;

    string? FilePath =>
        host.Service<PersistentFolder>() is { } folder ? System.IO.Path.Combine(folder.Path, "roads", "network.json") : null;

    string? DamagedPath => System.IO.Path.ChangeExtension(FilePath, ".damaged.json");

    public static EditorSession Of(Host host)
    {
        if (host.Service<EditorSession>() is { } known)
            return known;
        var made = new EditorSession(host);
        host.SetService(made);
        return made;
    }

    /// <summary>A step that can be taken back, unless nothing has changed.</summary>
    public void Keep(string network)
    {
        if (network == Network)
            return;
        if (Network is not null)
            steps.Add(Network);
        if (steps.Count > MostSteps)
            steps.RemoveAt(0);
        Replace(network);
    }

    /// <summary>Goes back to the network before the last step.</summary>
    public void TakeBack()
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
            Refuse($"their file can't be opened ({e.Message})");
        }
    }

    /// <summary>The network that was kept is damaged. Its file stays, beside the one that is written next.</summary>
    public void Refuse(string reason)
    {
        Log.Warning($"Your roads can't be read, because {reason}. Their file is kept as {DamagedPath}");
        News = $"Your roads can't be read. Their file is kept as {System.IO.Path.GetFileName(DamagedPath)}";
        Network = null;
        isDamaged = true;
    }

    string? FindPlace()
    {
        if (FilePath is { } path && isDamaged && File.Exists(path))
            File.Move(path, DamagedPath!, overwrite: true);
        isDamaged = false;
        return FilePath;
    }

    public void Dispose() => file.Write();
}
