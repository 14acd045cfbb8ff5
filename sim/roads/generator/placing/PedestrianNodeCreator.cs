namespace Streethaul.Sim.Roads;

/// <summary>
/// The tool that creates walkways: its settings, its selection, the node at the pointer, and all nodes of the scene. The other files in
/// this folder have its operations. The pointer is a ray, so the tool works without a window.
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

    /// <summary>Whether the selected nodes move together or separately.</summary>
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

    /// <summary>What counts as the ground below the pointer: colliders, or everything visible.</summary>
    public enum AttachType
    {
        Collider = 0,
        Mesh = 1,
    }

    public enum AutoSplitConnectionType
    {
        Disabled = 0,
        CustomAngle = 1,
    }

    /// <summary>Which widths the borders of walkways show: those of the nodes, or <see cref="maxPathWidth"/>.</summary>
    public enum ShowPathWidthType
    {
        Current = 0,
        Selected = 1,
    }

    /// <summary>The parent of new nodes; the creator's own object if there is none.</summary>
    public Transform? createRoot;
    public Template pedestrianNodeTemplate = PedestrianNodeUtils.NodeTemplate;
    public PedestrianNodeCreatorConfig? pedestrianNodeCreatorConfig;
    public PedestrianNodeHotkeyConfig pedestrianNodeHotkeyConfig = new();
    public SceneDataViewerConfig? pedestrianNodeDataViewerConfig;

    // ---- selecting and moving ----

    [HideInView] public SelectionMode selectionMode;
    public MultipleHandleType multipleHandleType;

    /// <summary>Whether selecting a node a second time removes it from the selection.</summary>
    public bool unselectSelected = true;
    public NodeButtonType nodeButtonType;
    public bool autoSnapPosition = true;

    /// <summary>Size of the grid's cells, in metres.</summary>
    public float snapValue = 0.5f;

    /// <summary>Whether nodes are placed on the ground below the pointer instead of at height 0.</summary>
    public bool autoAttachToSurface;
    public AttachType attachType;
    [HideInView] public int surfaceMask = Layers.Everything;

    // ---- links ----

    /// <summary>Whether each new node is linked with the previous one.</summary>
    public bool connectWithPreviousNode;

    /// <summary>Whether the second of two nodes is selected after they were linked.</summary>
    public bool autoSelectConnectedNode;

    /// <summary>Whether pedestrian nodes can be linked with traffic nodes. The linked node then belongs to that road.</summary>
    public bool allowConnectTrafficNode;

    /// <summary>Whether a new node is inserted into the walkway on which it lies.</summary>
    public AutoSplitConnectionType autoSplitConnection = AutoSplitConnectionType.CustomAngle;

    /// <summary>How far the walkway may bend at the inserted node, in degrees.</summary>
    public float customSplitAngle = 5;

    /// <summary>Whether the two neighbours of a removed node are linked with each other.</summary>
    public bool autoRejoinLine = true;

    // ---- widths ----

    /// <summary>The width that <see cref="PedestrianRouteWidths.SaveGlobalRoutesWidth"/> gives to all ordinary nodes.</summary>
    public float maxPathWidth = 1;

    // ---- what is shown ----

    public bool showHandlers = true;
    public ShowHandleType showHandleType;
    public bool showPath = true;
    public ShowPathType showPathType;
    public bool showBorderRoutes;
    public ShowPathWidthType showPathWidthType;
    public bool showTrafficNodeConnection;

    /// <summary>Whether a text shows how each node differs from a new one.</summary>
    public bool showUniqueInfo;

    /// <summary>Whether these texts use full names instead of short ones.</summary>
    public bool showFullDescription;

    /// <summary>Whether these texts are shown only for the node below the pointer.</summary>
    public bool showOnlyOnCursor;
    public Color defaultRouteColor = new(0, 0, 1);
    public Color customRouteColor = new(1, 0, 1);
    public Color trafficNodeConnectionColor = new(1, 0, 1);

    internal readonly List<PedestrianNode> createdPedestrianNodes = [];
    internal readonly List<PedestrianNode> allPedestrianNodes = [];
    internal readonly List<PedestrianNode> customPathPedestrianNodes = [];

    /// <summary>Radius round the pointer in which it finds nodes, in metres.</summary>
    [HideInView] public float PointerRadius { get; set; } = PedestrianNodeUtils.OVERLAP_RADIUS;

    /// <summary>Used in <see cref="SelectionMode.Single"/>.</summary>
    public PedestrianNode? SelectedNode { get; internal set; }

    /// <summary>Used in <see cref="SelectionMode.Multiple"/>.</summary>
    public List<PedestrianNode> SelectedPedestrianNodes { get; } = [];

    /// <summary>Follows the pointer until it is placed.</summary>
    public PedestrianNode? TempPedestrianNode { get; internal set; }

    /// <summary>The node that was placed last.</summary>
    public PedestrianNode? PreviousCreatedPedestrianNode { get; set; }

    /// <summary>The width of all nodes that have no width of their own.</summary>
    public float TemplatePathWidth { get; internal set; } = 1;

    public event Action OnSelectionModeChangedEvent = static () => { };

    public Transform Root => createRoot ?? Transform;
    public float SplitAngle => autoSplitConnection == AutoSplitConnectionType.CustomAngle ? customSplitAngle : 0;
    public bool AutoSelectFromNode => pedestrianNodeCreatorConfig is { AutoSelectFromNode: true };
    public IReadOnlyList<PedestrianNode> CreatedPedestrianNodes => createdPedestrianNodes;
    public IReadOnlyList<PedestrianNode> CustomPathPedestrianNodes => customPathPedestrianNodes;

    // ---- lists of nodes ----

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

    /// <summary>Finds all nodes of the scene.</summary>
    public void UpdateAllScenePedestrianNodesData()
    {
        allPedestrianNodes.Clear();
        allPedestrianNodes.AddRange(Host.FindAll<PedestrianNode>().Where(node => node.Object.Scene == Object.Scene));
        foreach (var node in allPedestrianNodes)
            node.PedestrianNodeCreator = this;
        this.UpdateCustomPedestrianNodesData();
    }

    /// <summary>Call this after <see cref="selectionMode"/> was changed.</summary>
    public void OnSelectionModeChanged()
    {
        SelectedNode = null;
        SelectedPedestrianNodes.Clear();
        OnSelectionModeChangedEvent();
    }
}

public sealed class PedestrianNodeCreatorConfig : AssetRecord
{
    /// <summary>Whether each node is selected after it was placed, so that the walkway can be continued from there.</summary>
    public bool AutoSelectFromNode { get; set; } = true;
}
