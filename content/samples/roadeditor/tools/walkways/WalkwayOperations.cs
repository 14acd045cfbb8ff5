using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// What the tool for walkways does at clicks, keys and buttons. Between two of them it only knows the names of its nodes.
/// </summary>
sealed class WalkwayOperations(RoadEditor editor)
{
    const float RayHeight = 100; // metres

    static readonly PedestrianNode usual = new() { MaxPathWidth = TownPieces.WalkwayWidth };

    /// <summary>The node that was put down last.</summary>
    string last = "";

    /// <summary>Each click chooses one more node.</summary>
    bool selectsSeveral;

    /// <summary>Where it was last over the ground.</summary>
    public PointerPlace Pointer { get; set; } = new(RoadEditorScene.Middle, 0, Adds: false);

    /// <summary>Clicks join nodes to the selected one.</summary>
    public bool JoinsAtClick { get; private set; }

    EditedNetwork Network => editor.Network;
    PedestrianNodeCreator Walkways => Network.Walkways;
    IReadOnlyList<PedestrianNode> Selected => editor.Selection.Of<PedestrianNode>();

    public IReadOnlyList<ToolButton> Buttons =>
    [
        new("New node", HangNode, IsOn: () => Walkways.TempPedestrianNode is not null),
        new("Join", () => JoinsAtClick = !JoinsAtClick, IsOn: () => JoinsAtClick, CanPress: () => JoinsAtClick || Selected.Count == 1),
        new(
            "Join to the last",
            () => Walkways.connectWithPreviousNode = !Walkways.connectWithPreviousNode,
            IsOn: () => Walkways.connectWithPreviousNode),
        new("Select several", SelectSeveral, IsOn: () => selectsSeveral),
        new("On the grid", () => Change(Walkways.SnapSelectedToClosestGridPoint), CanPress: () => Selected.Count > 0),
        new("Remove", Delete, CanPress: () => Selected.Count > 0),
        new("Usual width", ResetWidth, CanPress: () => Selected.Any(Walkways.HasCustomPathWidth), BeginsGroup: true),
        new("Usual for all", () => Change(Walkways.ResetAllCustomPath), CanPress: () => Walkways.CustomPathPedestrianNodes.Count > 0),
        new(
            "New usual width",
            () => Change(Walkways.SaveGlobalRoutesWidth),
            CanPress: () => Walkways.maxPathWidth != Walkways.TemplatePathWidth),
        new("Mend half links", () => RepairLinks("Reconnected", Network.Roads.ReconnectPartial), BeginsGroup: true),
        new("Cut half links", () => RepairLinks("Disconnected", Network.Roads.DisconnectPartial)),
    ];

    /// <summary>From above: the tools only hear of the place on the ground.</summary>
    public static Ray RayTo(PointerPlace at) => new(at.Ground + Vector3.UnitY * RayHeight, -Vector3.UnitY);

    // ---- new nodes and joints ----

    void HangNode()
    {
        if (!LetGo())
            HangNode(Pointer);
    }

    public void HangNode(PointerPlace at)
    {
        JoinsAtClick = false;
        Walkways.Create(RayTo(at));
        editor.Selection.Clear();
    }

    /// <summary>Puts down what hangs on the pointer, or joins the selected node to the one below it.</summary>
    public void Spawn(PointerPlace at) => Change(() =>
    {
        Take(at, several: false);
        Walkways.PreviousCreatedPedestrianNode = last == "" ? null : Network.Look<PedestrianNode>(last);
        var hanging = Walkways.TempPedestrianNode;
        Walkways.Spawn(RayTo(at));
        if (hanging is not null)
        {
            WalkwayNames.GiveNumber(hanging, 0, Network);
            last = EditedNetwork.NameOf(hanging);
        }
        GiveBack();
    });

    void ResetWidth() => Change(() =>
    {
        foreach (var node in Selected)
            Walkways.ResetCustomPathNode(node);
    });

    void RepairLinks(string done, Action repair)
    {
        var count = Network.Roads.GetPartialNodes().Length;
        Change(repair);
        editor.Say($"{done} {count} pedestrian nodes");
    }

    void Change(Action action)
    {
        var changes = new WalkwayChanges(Network);
        action();
        changes.Note();
        editor.ChangeBesideRoads();
    }

    // ---- selecting ----

    public void Select(PointerPlace at)
    {
        Take(at, selectsSeveral || at.Adds);
        Walkways.TryToSelectNode(RayTo(at));
        GiveBack();
    }

    void SelectSeveral()
    {
        selectsSeveral = !selectsSeveral;
        Walkways.OnSelectionModeChanged();
    }

    void Take(PointerPlace at, bool several)
    {
        Walkways.PointerRadius = MathF.Max(at.Reach, PedestrianNodeUtils.OVERLAP_RADIUS);
        Take(several);
    }

    /// <summary>The nodes may have been made anew since the last time.</summary>
    void Take(bool several)
    {
        Walkways.selectionMode = several ? PedestrianNodeCreator.SelectionMode.Multiple : PedestrianNodeCreator.SelectionMode.Single;
        Walkways.Select(Selected);
    }

    void GiveBack() => editor.Selection.Set(Walkways.GetSelected().Select(EditedNetwork.NameOf));

    public void Delete() => Change(() =>
    {
        Take(several: true);
        foreach (var node in Selected)
        {
            if (WalkwayNames.RoadOf(node) is null)
                Walkways.HandleSelectedNodeButton(node);
            else
                editor.Say("This node goes with its road.");
        }
        GiveBack();
    });

    public bool LetGo()
    {
        var wasBusy = JoinsAtClick || Walkways.TempPedestrianNode is not null;
        JoinsAtClick = false;
        last = "";
        Walkways.ClearTempNode();
        return wasBusy;
    }

    // ---- labels ----

    public void Describe(PedestrianNode node)
    {
        if (Walkways.pedestrianNodeDataViewerConfig?.Describe(node, usual, Walkways.showFullDescription) is { Length: > 0 } text)
            editor.Label(node.Transform.Position + Vector3.UnitZ, text);
    }
}
