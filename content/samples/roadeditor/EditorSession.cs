namespace Streethaul.Content.Samples;

/// <summary>
/// What the editor keeps when its scene is loaded again, such as the saved network, the steps that can be undone, and the view.
/// </summary>
sealed class EditorSession
{
    const int MostSteps = 50;

    readonly PlayerFile file;
    readonly List<string> steps = [];

    EditorSession(Host host)
    {
        file = new PlayerFile(host, System.IO.Path.Combine("roads", "network.json"), "Your roads", () => Network ?? "")
        {
            IsTakenOver = true
        };
        file.Reserve();
        Network = file.Read(static text => text);
    }

    /// <summary>
    /// The network as text, written by <see cref="NetworkText"/>. Null if none is saved yet, or if the saved one is damaged; the editor
    /// then creates its first network.
    /// </summary>
    public string? Network { get; private set; }

    /// <summary>Whether the scene shows the finished town for driving, instead of the tools.</summary>
    public bool IsDriving { get; set; }

    /// <summary>The mistakes that prevented driving, or because of which the last step was undone. The next change clears them.</summary>
    public IReadOnlyList<TownMistake> Mistakes { get; set; } = [];

    public Vector3? ViewPlace { get; set; }
    public float ViewHeight { get; set; } = EditorView.FirstHeight;
    public int Tool { get; set; }
    public string[] Selection { get; set; } = [];

    public EditorPreferences Preferences { get; } = new();
    public bool CanUndo => steps.Count > 0;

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

    /// <summary>Has to be called if the saved network is damaged, so that the next step doesn't overwrite it.</summary>
    public void RejectSavedNetwork(string reason)
    {
        file.Reject(reason);
        Network = null;
    }
}
