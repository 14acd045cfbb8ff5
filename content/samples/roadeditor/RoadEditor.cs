using System.Text.Json.Nodes;

namespace Streethaul.Content.Samples;

/// <summary>
/// The road editor at work: one network, one chosen tool, and what is selected. Tools change the network as they like and say so
/// with <see cref="Change"/>. Once the pointer is let go, the editor joins the roads, draws them and keeps the step.
/// </summary>
sealed class RoadEditor
{
    readonly EditorSession session;
    readonly NetworkPart[] parts;
    readonly EditedStreets streets;

    /// <summary>
    /// The network from before its pieces were made anew, when the names of their parts still led to something. Null while none was.
    /// </summary>
    JsonObject? held;

    /// <summary>Changes to walkways from before pieces laid these anew. Null while none did.</summary>
    JsonObject? heldWalkways;

    Action? onceJoined;
    bool isChanged, areRoadsChanged, isWholeChanged;

    public RoadEditor(Scene scene, EditorSession session)
    {
        this.session = session;
        parts = [Pieces, .. EditorTools.CreateParts()];
        Network = EditedNetwork.Create(scene);
        Habits.ApplyTo(Network.Placer);
        Selection = new(Network);
        streets = new(Network);
        Tools = EditorTools.Create(this);
        Tool = Tools[Math.Clamp(session.Tool, 0, Tools.Count - 1)];
        Open();
        Selection.Set(session.Selection);
    }

    public EditedNetwork Network { get; }

    /// <summary>Writes and reads single pieces, for templates and the like.</summary>
    public PiecesPart Pieces { get; } = new();
    public EditorHabits Habits => session.Habits;
    public EditorSelection Selection { get; }
    public IReadOnlyList<EditorTool> Tools { get; }
    public EditorTool Tool { get; private set; }
    public bool CanUndo => session.CanUndo;

    /// <summary>Why one could not drive. The next change may have mended them.</summary>
    public IReadOnlyList<TownMistake> Mistakes => session.Mistakes;

    /// <summary>Grows whenever parts of the network may have been made anew, so that nobody shows the old ones.</summary>
    public int Revision { get; private set; }

    /// <summary>The panel on the right has other settings to show, although nothing has changed.</summary>
    public void ShowSettingsAnew() => Revision++;

    /// <summary>What happened last, for the line above the keys.</summary>
    public string News { get; private set; } = "";

    public void Say(string news) => News = news;

    /// <summary>Writes a short text over a place, for one frame.</summary>
    public Action<Vector3, string> Label { get; set; } = static (_, _) => { };

    public void Choose(EditorTool tool)
    {
        if (tool == Tool)
            return;
        Tool.Leave();
        Selection.Clear();
        Tool = tool;
    }

    // ---- changes ----

    /// <summary>Something in the network is different now.</summary>
    public void Change()
    {
        areRoadsChanged = true;
        ChangeBesideRoads();
    }

    /// <summary>The roads are the same, so nobody has to join and draw them anew.</summary>
    public void ChangeBesideRoads() => isChanged = true;

    /// <summary>Something is gone that had changed the roads round it, such as a walkway. They are made anew without it.</summary>
    public void ChangeWhole()
    {
        isWholeChanged = true;
        Change();
    }

    /// <summary>
    /// Runs an action that makes nodes or paths of pieces anew, which destroys the old ones.
    /// Afterwards routes, links and the like find the new ones by their names.
    /// </summary>
    public void Remake(Action action)
    {
        held ??= NetworkText.Write(Network, parts);
        action();
        Change();
    }

    /// <summary>
    /// Within <see cref="Remake"/>: what a part of the record describes stays as the action has laid it, instead of as it was before.
    /// </summary>
    public void TakeOver<TPart>() where TPart : NetworkPart
    {
        foreach (var part in parts.OfType<TPart>())
        {
            held!.Remove(part.Key);
            if (part.Write(Network) is { } now)
                held[part.Key] = now;
        }
    }

    /// <summary>Runs an action after which pieces have other walkways. What somebody has changed on the old ones is done again.</summary>
    public void RemakeWalkways(Action action)
    {
        heldWalkways ??= NetworkText.Write(Network, parts.OfType<WalkwaysPart>());
        action();
        ChangeWhole();
    }

    /// <summary>Runs an action in the same step, when all pieces have their paths to each other.</summary>
    public void OnceJoined(Action action) => onceJoined += action;

    /// <summary>Joins, draws and keeps what has changed. Runs whenever nothing is dragged or typed.</summary>
    public void Settle()
    {
        if (!isChanged)
            return;
        isChanged = false;
        session.Mistakes = [];
        if (areRoadsChanged)
        {
            areRoadsChanged = false;
            Join();
            onceJoined?.Invoke();
            onceJoined = null;
            streets.Draw();
        }
        session.Keep(NetworkText.Write(Network, parts).ToJsonString());
        BeginRevision();
    }

    void BeginRevision()
    {
        Network.Walkways.UpdateAllScenePedestrianNodesData();
        Revision++;
    }

    /// <summary>Makes the paths between the pieces anew, and whatever refers to parts that are new.</summary>
    void Join()
    {
        var before = held ?? NetworkText.Write(Network, parts);
        held = null;
        foreach (var (key, walkways) in heldWalkways ?? [])
            before[key] = walkways!.DeepClone();
        heldWalkways = null;
        var readsWhole = isWholeChanged || parts.Any(part => part.RefersToPieces && before.ContainsKey(part.Key));
        isWholeChanged = false;
        if (!readsWhole)
        {
            Network.Join();
            return;
        }
        before[Pieces.Key] = Pieces.Write(Network);
        Read(before.ToJsonString());
    }

    /// <summary>Makes the network anew as it was after the last step.</summary>
    public void TakeBackDrag()
    {
        isChanged = areRoadsChanged = false;
        held = heldWalkways = null;
        onceJoined = null;
        if (session.Network is { } last)
            Read(last);
        BeginRevision();
    }

    public void Undo()
    {
        if (!session.CanUndo)
            return;
        session.TakeBack();
        TakeBackDrag();
        streets.Draw();
        Say("Taken back.");
    }

    /// <summary>An empty lawn. It can be taken back like any step.</summary>
    public void StartOver()
    {
        Selection.Clear();
        Network.Clear();
        Change();
        Settle();
        Say("All roads are gone. Undo brings them back.");
    }

    void Read(string text)
    {
        string[] missing = NetworkText.Read(text, Network, parts);
        if (missing.Length > 0)
            Say($"Gone with the old roads: {string.Join(", ", missing.Distinct())}");
    }

    /// <summary>Shows the network that was kept, or the first one.</summary>
    void Open()
    {
        if (session.Network is { } kept && !TryOpen(kept))
            Network.Clear();
        if (session.Network is null)
        {
            FirstNetwork.Lay(this);
            Network.Join();
            session.Keep(NetworkText.Write(Network, parts).ToJsonString());
        }
        streets.Draw();
        BeginRevision();
        Say(session.News);
        session.News = "";
    }

    bool TryOpen(string kept)
    {
        try
        {
            if (NetworkText.Read(kept, Network, parts) is [var missing, ..])
                throw new FormatException($"they lack {missing}");
            return true;
        }
        catch (FormatException e)
        {
            session.Refuse(e.Message);
            return false;
        }
    }

    // ---- leaving the tools ----

    public void Drive(EditorView view)
    {
        if (Network.Pieces.Length == 0)
        {
            Say("Lay a road first.");
            return;
        }
        Remember(view);
        session.IsDriving = true;
        Network.Root.Scene.Host.StartLoad(RoadEditorScene.Name);
    }

    public void Remember(EditorView view)
    {
        Settle();
        session.Tool = Array.IndexOf([.. Tools], Tool);
        session.Selection = [.. Selection.Names];
        session.ViewPlace = view.Place;
        session.ViewHeight = view.Height;
    }
}
