namespace Streethaul.Sim.Roads;

/// <summary>Places the nodes of walkways one by one, and knows all nodes of its scene.</summary>
public sealed class PedestrianNodeCreator : SceneComponent
{
    public enum AutoSplitConnectionType
    {
        Disabled = 0,
        CustomAngle = 1,
    }

    /// <summary>Above new nodes; the creator's own object if there is none.</summary>
    public Transform? createRoot;
    public Template pedestrianNodeTemplate = PedestrianNodeUtils.NodeTemplate;

    /// <summary>Width of the walkway at a node that follows no rule of its own.</summary>
    public float maxPathWidth = 1;

    /// <summary>Each new node is joined to the one before.</summary>
    public bool connectWithPreviousNode;

    /// <summary>A new node that lies on a way between two others comes between them.</summary>
    public AutoSplitConnectionType autoSplitConnection = AutoSplitConnectionType.CustomAngle;

    /// <summary>How far the way may bend at the new node, in degrees.</summary>
    public float customSplitAngle = 5;
    public bool autoSnapPosition = true;

    /// <summary>Step of the grid, in metres.</summary>
    public float snapValue = 0.5f;

    readonly List<PedestrianNode> createdPedestrianNodes = [];
    readonly List<PedestrianNode> allPedestrianNodes = [];
    PedestrianNode? previousCreatedPedestrianNode;

    public Transform Root => createRoot ?? Transform;
    public float SplitAngle => autoSplitConnection == AutoSplitConnectionType.CustomAngle ? customSplitAngle : 0;
    public IReadOnlyList<PedestrianNode> CreatedPedestrianNodes => createdPedestrianNodes;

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
        if (previousCreatedPedestrianNode == pedestrianNode)
            previousCreatedPedestrianNode = null;
    }

    public void ClearCreatedNodes() => createdPedestrianNodes.Clear();

    /// <summary>Takes in every node of the scene.</summary>
    public void UpdateAllScenePedestrianNodesData()
    {
        allPedestrianNodes.Clear();
        allPedestrianNodes.AddRange(Host.FindAll<PedestrianNode>().Where(node => node.Object.Scene == Object.Scene));
        foreach (PedestrianNode node in allPedestrianNodes)
            node.PedestrianNodeCreator = this;
    }

    // ---- placing ----

    /// <summary>Makes a node at a place on the ground, and joins it as the settings say.</summary>
    public PedestrianNode Create(Vector3 position)
    {
        PedestrianNode node = PedestrianNodeUtils.InstantiateTemplate(Object.Scene, pedestrianNodeTemplate, position, Root);
        node.MaxPathWidth = maxPathWidth;
        if (autoSnapPosition)
            SnapToClosestGridPoint(node);
        if (SplitAngle > 0)
            SplitConnectionBelow(node);
        if (connectWithPreviousNode && previousCreatedPedestrianNode is { } previous)
            previous.AddConnection(node);
        previousCreatedPedestrianNode = node;
        Add(node);
        return node;
    }

    void SplitConnectionBelow(PedestrianNode node)
    {
        Vector3 place = node.Transform.Position;
        foreach (PedestrianNode a in allPedestrianNodes)
            foreach (PedestrianNode b in a.GetConnectedNodes())
            {
                Vector3 toNode = place - a.Transform.Position;
                Vector3 onwards = b.Transform.Position - place;
                if (Angles.Between(toNode, onwards) <= SplitAngle && Vector3.Dot(toNode, onwards) > 0 && TryToSplitConnection(a, b, node))
                    return;
            }
    }

    /// <summary>Lets a way there and back lead over the new node. Any other way stays as it is.</summary>
    public bool TryToSplitConnection(PedestrianNode a, PedestrianNode b, PedestrianNode newNode)
    {
        if (!a.HasDoubleConnection(b))
            return false;
        a.RemoveConnection(b);
        a.AddConnection(newNode);
        b.AddConnection(newNode);
        return true;
    }

    /// <summary>From where it was it moves by whole steps of the grid, and up or down by any height.</summary>
    public void SetNodeNewPosition(PedestrianNode node, Vector3 oldPosition, Vector3 offset)
    {
        MathUtilMethods.CustomRoundOffsetVectorValue(ref oldPosition, offset, autoSnapPosition ? snapValue : 0, includeYAxis: false);
        node.Transform.Position = oldPosition;
    }

    public void SnapToClosestGridPoint(PedestrianNode node)
    {
        Vector3 position = node.Transform.Position;
        MathUtilMethods.CustomRoundVectorValue(ref position, snapValue);
        node.Transform.Position = position;
    }

    // ---- upkeep ----

    public bool HasCustomPathWidth(PedestrianNode node) => node.MaxPathWidth != maxPathWidth;

    /// <summary>Gives all nodes the common width again.</summary>
    public void ResetAllCustomPath()
    {
        foreach (PedestrianNode node in allPedestrianNodes)
            node.MaxPathWidth = maxPathWidth;
    }

    /// <summary>Removes the ways that lead nowhere back.</summary>
    public void ClearPartialConnection()
    {
        int cleaned = 0;
        foreach (PedestrianNode node in allPedestrianNodes)
            foreach (PedestrianNode connected in node.GetConnectedNodes().Where(node.CanConnectBeOneway))
            {
                node.RemoveConnection(connected);
                cleaned++;
            }
        Log.Info($"{cleaned} partial connections have been cleaned.");
    }
}
