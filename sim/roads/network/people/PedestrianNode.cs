namespace Streethaul.Sim.Roads;

/// <summary>
/// An authored place where people pass or stay. It lists the nodes to which it leads. A way that
/// only one of two nodes lists is either a declared one-way connection or a mistake.
/// </summary>
public sealed class PedestrianNode : SceneComponent, IBakeRoad
{
    public sealed class CustomConnectionData
    {
        /// <summary>Nodes that baking places along the way.</summary>
        public int SubNodeCount;
        public bool Oneway;
    }

    /// <summary>By the id of the node to which the way leads.</summary>
    public sealed class ConnectionDataDictionary : AbstractSerializableDictionary<int, CustomConnectionData>;

    internal readonly List<PedestrianNode> autoConnectedPedestrianNodes = [];
    internal readonly List<PedestrianNode> defaultConnectedPedestrianNodes = [];
    internal ConnectionDataDictionary? connectionDataContainer;
    int capacity = -1;
    float height = 1;

    /// <summary>The traffic node over whose road the node's crossing leads.</summary>
    public TrafficNode? ConnectedTrafficNode { get; set; }
    public TrafficLightHandler? RelatedTrafficLightHandler { get; set; }

    /// <summary>Ways that were found by looking round from the node.</summary>
    public IReadOnlyList<PedestrianNode> AutoConnectedPedestrianNodes => autoConnectedPedestrianNodes;

    /// <summary>Ways that somebody laid.</summary>
    public IReadOnlyList<PedestrianNode> DefaultConnectedPedestrianNodes => defaultConnectedPedestrianNodes;

    /// <summary>Directions in which the node looks for neighbours: its own -x, +x, -z and +z.</summary>
    public bool leftHorizontal, rightHorizontal, leftVertical, rightVertical;

    public PedestrianNodeType PedestrianNodeType { get; set; }

    /// <summary>The kind whose settings the object carries now.</summary>
    internal PedestrianNodeType PreviousPedestrianNodeType { get; set; }
    public PedestrianGroupType AllowedGroups { get; set; } = (PedestrianGroupType)(-1);
    public NodeShapeType PedestrianNodeShapeType { get; set; }
    public bool CanSpawnInView { get; set; }

    /// <summary>
    /// How many people the node holds at once, -1 for any number. A parked car holds nobody: its place says who may come.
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

    /// <summary>How gladly people choose the node.</summary>
    public float PriorityWeight { get; set; } = 1;
    public float CustomAchieveDistance { get; set; }
    public float ChanceToSpawn { get; set; } = 1;

    /// <summary>Width of the walkway at the node.</summary>
    public float MaxPathWidth { get; set; } = 1;
    public float Height { get => PedestrianNodeShapeType == NodeShapeType.Rectangle ? height : MaxPathWidth; set => height = value; }
    public bool HasMovementRandomOffset { get; set; } = true;

    /// <summary>0 until it has been generated.</summary>
    public int UniqueID { get; internal set; }
    public PedestrianNodeAreaSettings CurrentPedestrianNodeAreaSettings { get; set; } = new();

    /// <summary>Lists the node, if one has made or found it.</summary>
    public PedestrianNodeCreator? PedestrianNodeCreator { get; internal set; }

    /// <summary>Whoever joins nodes by hand leaves this one alone.</summary>
    public bool LockConnection { get; set; }

    /// <summary>Somebody points at another node to join this one to it.</summary>
    public event Action<PedestrianNode> OnHandleConnection = static _ => { };

    public void ClearAllSubscriptions() => OnHandleConnection = static _ => { };

    /// <summary>Joins this node to the one below the pointer, or separates them if they were joined.</summary>
    /// <returns>The other node, also if <see cref="LockConnection"/> keeps this one from it.</returns>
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

    /// <summary>The nodes to which it leads forget their way back at once, whether the scene has begun or is still being filled.</summary>
    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        this.IterateConnectedNodes(node => node.TryToRemoveNode(this));
        PedestrianNodeCreator?.Remove(this);
        base.DestroyNow();
    }
}
