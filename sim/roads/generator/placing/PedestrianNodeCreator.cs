namespace Streethaul.Sim.Roads;

/// <summary>
/// The tool with which a person lays walkways: its settings, what is selected, the node that hangs on the pointer, and all nodes
/// of its scene. What it does stands in the files beside this one. The pointer is a ray, so it needs no window.
/// </summary>
public sealed class PedestrianNodeCreator : SceneComponent
{
    public enum SelectionMode
    {
        Single = 0,
        Multiple = 1,
    }

    /// <summary>Which nodes can be dragged.</summary>
    public enum ShowHandleType
    {
        OnlyCreated = 0,
        OnlySelected = 1,
        All = 2,
    }

    /// <summary>Whether the selected nodes move together or each by itself.</summary>
    public enum MultipleHandleType
    {
        Single = 0,
        All = 1,
    }

    public enum ShowPathType
    {
        All = 0,
        OnlyCreated = 1,
    }

    public enum NodeButtonType
    {
        Delete = 0,
        Unselect = 1,
    }

    public enum AutoSplitConnectionType
    {
        Disabled = 0,
        CustomAngle = 1,
    }

    /// <summary>Whose width the borders of the walkways show: that of each node, or <see cref="maxPathWidth"/>.</summary>
    public enum ShowPathWidthType
    {
        Current = 0,
        Selected = 1,
    }

    /// <summary>Above new nodes; the creator's own object if there is none.</summary>
    public Transform? createRoot;
    public Template pedestrianNodeTemplate = PedestrianNodeUtils.NodeTemplate;
    public PedestrianNodeCreatorConfig? pedestrianNodeCreatorConfig;
    public PedestrianNodeHotkeyConfig pedestrianNodeHotkeyConfig = new();
    public SceneDataViewerConfig? pedestrianNodeDataViewerConfig;

    // ---- selecting and moving ----

    [HideInView] public SelectionMode selectionMode;
    public MultipleHandleType multipleHandleType;

    /// <summary>Choosing a node of the set again lets it go.</summary>
    public bool unselectSelected = true;
    public NodeButtonType nodeButtonType;
    public bool autoSnapPosition = true;

    /// <summary>Step of the grid, in metres.</summary>
    public float snapValue = 0.5f;

    /// <summary>The pointer's place is taken on the ground and not at height 0.</summary>
    public bool autoAttachToSurface;
    [HideInView] public int surfaceMask = Layers.Everything;

    // ---- joining ----

    /// <summary>Each new node is joined to the one before.</summary>
    public bool connectWithPreviousNode;

    /// <summary>After two nodes were joined, the second one is selected.</summary>
    public bool autoSelectConnectedNode;

    /// <summary>A node that is joined to a traffic node belongs to its road from then on.</summary>
    public bool allowConnectTrafficNode;

    /// <summary>A new node that lies on a way between two others comes between them.</summary>
    public AutoSplitConnectionType autoSplitConnection = AutoSplitConnectionType.CustomAngle;

    /// <summary>How far the way may bend at the new node, in degrees.</summary>
    public float customSplitAngle = 5;

    /// <summary>When a node between two others goes, these two are joined.</summary>
    public bool autoRejoinLine = true;

    // ---- widths ----

    /// <summary>What <see cref="PedestrianRouteWidths.SaveGlobalRoutesWidth"/> makes the common width.</summary>
    public float maxPathWidth = 1;

    // ---- what is shown ----

    public bool showHandlers = true;
    public ShowHandleType showHandleType;
    public bool showPath = true;
    public ShowPathType showPathType;
    public bool showBorderRoutes;
    public ShowPathWidthType showPathWidthType;
    public bool showTrafficNodeConnection;

    /// <summary>Each node tells in what it differs from a new one.</summary>
    public bool showUniqueInfo;

    /// <summary>In whole words.</summary>
    public bool showFullDescription;

    /// <summary>Only the node below the pointer tells.</summary>
    public bool showOnlyOnCursor;
    public Color defaultRouteColor = new(0, 0, 1);
    public Color customRouteColor = new(1, 0, 1);
    public Color trafficNodeConnectionColor = new(1, 0, 1);

    internal readonly List<PedestrianNode> createdPedestrianNodes = [];
    internal readonly List<PedestrianNode> allPedestrianNodes = [];
    internal readonly List<PedestrianNode> customPathPedestrianNodes = [];

    /// <summary>Metres round the pointer's place within which it finds nodes.</summary>
    [HideInView] public float PointerRadius { get; set; } = PedestrianNodeUtils.OVERLAP_RADIUS;

    /// <summary>In <see cref="SelectionMode.Single"/>.</summary>
    public PedestrianNode? SelectedNode { get; internal set; }

    /// <summary>In <see cref="SelectionMode.Multiple"/>.</summary>
    public List<PedestrianNode> SelectedPedestrianNodes { get; } = [];

    /// <summary>Hangs on the pointer until it is put down.</summary>
    public PedestrianNode? TempPedestrianNode { get; internal set; }

    /// <summary>The last one that was put down.</summary>
    public PedestrianNode? PreviousCreatedPedestrianNode { get; set; }

    /// <summary>Of nodes that follow no rule of their own.</summary>
    public float TemplatePathWidth { get; internal set; } = 1;

    public event Action OnSelectionModeChangedEvent = static () => { };

    public Transform Root => createRoot ?? Transform;
    public float SplitAngle => autoSplitConnection == AutoSplitConnectionType.CustomAngle ? customSplitAngle : 0;
    public bool AutoSelectFromNode => pedestrianNodeCreatorConfig is { AutoSelectFromNode: true };
    public IReadOnlyList<PedestrianNode> CreatedPedestrianNodes => createdPedestrianNodes;
    public IReadOnlyList<PedestrianNode> CustomPathPedestrianNodes => customPathPedestrianNodes;

    // ---- the nodes it knows ----

    public void Add(PedestrianNode? pedestrianNode)
    {
        allPedestrianNodes.TryToAdd(pedestrianNode);
        createdPedestrianNodes.TryToAdd(pedestrianNode);
        pedestrianNode?.PedestrianNodeCreator = this;
    }

    public void Remove(PedestrianNode pedestrianNode)
    {
        allPedestrianNodes.Remove(pedestrianNode);
        createdPedestrianNodes.Remove(pedestrianNode);
        customPathPedestrianNodes.Remove(pedestrianNode);
        SelectedPedestrianNodes.Remove(pedestrianNode);
        if (SelectedNode == pedestrianNode)
            SelectedNode = null;
        if (PreviousCreatedPedestrianNode == pedestrianNode)
            PreviousCreatedPedestrianNode = null;
    }

    public void ClearCreatedNodes() => createdPedestrianNodes.Clear();

    /// <summary>Takes in every node of the scene.</summary>
    public void UpdateAllScenePedestrianNodesData()
    {
        allPedestrianNodes.Clear();
        allPedestrianNodes.AddRange(Host.FindAll<PedestrianNode>().Where(node => node.Object.Scene == Object.Scene));
        foreach (PedestrianNode node in allPedestrianNodes)
            node.PedestrianNodeCreator = this;
        this.UpdateCustomPedestrianNodesData();
    }

    /// <summary>Call it after <see cref="selectionMode"/> was changed.</summary>
    public void OnSelectionModeChanged()
    {
        SelectedNode = null;
        SelectedPedestrianNodes.Clear();
        OnSelectionModeChangedEvent();
    }
}

public sealed class PedestrianNodeCreatorConfig : AssetRecord
{
    /// <summary>A node that was put down is selected, so that one can lead on from it.</summary>
    public bool AutoSelectFromNode { get; set; } = true;
}
