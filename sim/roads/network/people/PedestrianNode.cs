namespace Streethaul.Sim.Roads;

/// <summary>
/// An authored place where pedestrians walk past or stay, with a list of the nodes to which it leads. A link in only one direction is a
/// mistake, unless it is declared as one-way.
/// </summary>
public sealed class PedestrianNode : SceneComponent, IBakeRoad
{
    public sealed class CustomConnectionData
    {
        /// <summary>Number of nodes that baking places along the link.</summary>
        public int SubNodeCount;
        public bool Oneway;
    }

    /// <summary>The key is the id of the node to which the link leads.</summary>
    public sealed class ConnectionDataDictionary : AbstractSerializableDictionary<int, CustomConnectionData>;

    internal readonly List<PedestrianNode> autoConnectedPedestrianNodes = [];
    internal readonly List<PedestrianNode> defaultConnectedPedestrianNodes = [];
    internal ConnectionDataDictionary? connectionDataContainer;
    int capacity = -1;
    float height = 1;

    /// <summary>
    /// The traffic node to which this node belongs: a crosswalk leads over the road there, or pedestrians get into cars or buses there.
    /// </summary>
    public TrafficNode? ConnectedTrafficNode { get; set; }
    public TrafficLightHandler? RelatedTrafficLightHandler { get; set; }

    /// <summary>Links that were found by searching from the node.</summary>
    public IReadOnlyList<PedestrianNode> AutoConnectedPedestrianNodes => autoConnectedPedestrianNodes;

    /// <summary>Links that were created by hand.</summary>
    public IReadOnlyList<PedestrianNode> DefaultConnectedPedestrianNodes => defaultConnectedPedestrianNodes;

    // Whether the node searches for neighbours in each of these directions, seen along its own axes.
    public bool leftHorizontal; // -x
    public bool rightHorizontal; // +x
    public bool leftVertical; // -z
    public bool rightVertical; // +z

    public PedestrianNodeType PedestrianNodeType { get; set; }

    /// <summary>The type whose settings the object has now.</summary>
    internal PedestrianNodeType PreviousPedestrianNodeType { get; set; }
    public PedestrianGroupType AllowedGroups { get; set; } = (PedestrianGroupType)(-1);
    public NodeShapeType PedestrianNodeShapeType { get; set; }
    public bool CanSpawnInView { get; set; }

    /// <summary>
    /// How many pedestrians can be at the node; -1 for any number. It can't be set for a parking place, and is always 0 there.
    /// </summary>
    public int Capacity
    {
        get => CustomCapacity ? capacity : 0;
        set
        {
            if (CustomCapacity)
                capacity = value;
        }
    }

    public bool CustomCapacity => !PredefinedCapacity;
    public bool PredefinedCapacity => PedestrianNodeType == PedestrianNodeType.CarParking;

    /// <summary>How likely pedestrians are to choose the node.</summary>
    public float PriorityWeight { get; set; } = 1;
    public float CustomAchieveDistance { get; set; }
    public float ChanceToSpawn { get; set; } = 1;

    /// <summary>Width of the walkway at the node, in metres; half the width for the shape <see cref="NodeShapeType.Circle"/>.</summary>
    public float MaxPathWidth { get; set; } = 1;
    public float Height { get => PedestrianNodeShapeType == NodeShapeType.Rectangle ? height : MaxPathWidth; set => height = value; }
    public bool HasMovementRandomOffset { get; set; } = true;

    /// <summary>0 until the id is generated.</summary>
    public int UniqueID { get; internal set; }
    public PedestrianNodeAreaSettings CurrentPedestrianNodeAreaSettings { get; set; } = new();

    /// <summary>The tool that has the node in its list, if there is one.</summary>
    public PedestrianNodeCreator? PedestrianNodeCreator { get; internal set; }

    /// <summary>The node can't be linked by hand.</summary>
    public bool LockConnection { get; set; }

    /// <summary>Raised when another node is selected to be linked with this one.</summary>
    public event Action<PedestrianNode> OnHandleConnection = static _ => { };

    public void ClearAllSubscriptions() => OnHandleConnection = static _ => { };

    /// <summary>Links this node with the one below the pointer, or separates them if they were linked.</summary>
    /// <returns>The other node, even if <see cref="LockConnection"/> prevents the link.</returns>
    public PedestrianNode? HandleConnection(
        Ray pointer,
        bool allowConnectTrafficNode,
        float radius = PedestrianNodeUtils.OVERLAP_RADIUS)
    {
        if (PedestrianNodeUtils.TryToFindConnectedObjects(this, pointer, allowConnectTrafficNode, radius) is not { } found)
            return null;
        OnHandleConnection(found);
        if (!LockConnection)
            this.ConnectOrDisconnect(found);
        return found;
    }

    public void GenerateId(bool force = false)
    {
        if (UniqueID == 0 || force)
            UniqueID = UniqueIdUtils.GetUniqueID(this, Transform.Position);
    }

    public void Bake()
    {
        this.CheckConnections();
        this.CheckType();
        GenerateId();
    }

    /// <summary>Removes the links back to this node at once, even while the scene is still being filled.</summary>
    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        this.IterateConnectedNodes(node => node.TryToRemoveNode(this));
        PedestrianNodeCreator?.Remove(this);
        base.DestroyNow();
    }
}
