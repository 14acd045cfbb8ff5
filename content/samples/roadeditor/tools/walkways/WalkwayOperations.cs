using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// Runs the clicks, keys and buttons of the walkways tool. Between them, it stores only the names of nodes, because the nodes may be
/// created again.
/// </summary>
sealed class WalkwayOperations(RoadEditor editor)
{
    const float RayHeight = 100; // metres

    static readonly PedestrianNode usual = new() { MaxPathWidth = TownPieces.WalkwayWidth };

    /// <summary>Name of the node that was added last.</summary>
    string last = "";

    /// <summary>Whether each click adds a node to the selection.</summary>
    bool selectsSeveral;

    /// <summary>The last position of the pointer above the ground.</summary>
    public PointerPlace Pointer { get; set; } = new(RoadEditorScene.Middle, 0, Adds: false);

    /// <summary>Whether a click joins a node to the selected one, or separates the two if they are joined.</summary>
    public bool JoinsAtClick { get; private set; }

    EditedNetwork Network => editor.Network;
    PedestrianNodeCreator Walkways => Network.Walkways;
    IReadOnlyList<PedestrianNode> Selected => editor.Selection.Of<PedestrianNode>();

    public IReadOnlyList<ToolButton> Buttons =>
    [
        new("New node", BeginNode, IsOn: () => Walkways.TempPedestrianNode is not null),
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

    /// <summary>Returns a ray from above to the pointer's position on the ground, because the tools know only this position.</summary>
    public static Ray RayTo(PointerPlace at) => new(at.Ground + Vector3.UnitY * RayHeight, -Vector3.UnitY);

    // ---- new nodes and joints ----

    void BeginNode()
    {
        if (!Deselect())
            BeginNode(Pointer);
    }

    public void BeginNode(PointerPlace at)
    {
        JoinsAtClick = false;
        Walkways.Create(RayTo(at));
        editor.Selection.Clear();
    }

    /// <summary>
    /// Places the node that follows the pointer. If there is none, joins the selected node to the one at the pointer, or separates the two.
    /// </summary>
    public void Spawn(PointerPlace at) => Change(() =>
    {
        PassSelection(at, several: false);
        Walkways.PreviousCreatedPedestrianNode = last == "" ? null : Network.FindOrNull<PedestrianNode>(last);
        var newNode = Walkways.TempPedestrianNode;
        Walkways.Spawn(RayTo(at));
        if (newNode is not null)
        {
            WalkwayNames.GiveNumber(newNode, 0, Network);
            last = EditedNetwork.NameOf(newNode);
        }
        ReadSelection();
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
        changes.StoreChange();
        editor.MarkChanged<WalkwaysPart>();
    }

    // ---- selecting ----

    public void Select(PointerPlace at)
    {
        PassSelection(at, selectsSeveral || at.Adds);
        Walkways.TryToSelectNode(RayTo(at));
        ReadSelection();
    }

    void SelectSeveral()
    {
        selectsSeveral = !selectsSeveral;
        Walkways.OnSelectionModeChanged();
    }

    void PassSelection(PointerPlace at, bool several)
    {
        Walkways.PointerRadius = MathF.Max(at.Reach, PedestrianNodeUtils.OVERLAP_RADIUS);
        PassSelection(several);
    }

    /// <summary>Passes the selected nodes to the creator. They may have been created again since the last time.</summary>
    void PassSelection(bool several)
    {
        Walkways.selectionMode = several ? PedestrianNodeCreator.SelectionMode.Multiple : PedestrianNodeCreator.SelectionMode.Single;
        Walkways.Select(Selected);
    }

    void ReadSelection() => editor.Selection.Set(Walkways.GetSelected().Select(EditedNetwork.NameOf));

    public void Delete() => Change(() =>
    {
        PassSelection(several: true);
        foreach (var node in Selected)
        {
            if (WalkwayNames.RoadOf(node) is null)
                Walkways.HandleSelectedNodeButton(node);
            else
                editor.Say("This node goes with its road.");
        }
        ReadSelection();
    });

    public bool Deselect()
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
