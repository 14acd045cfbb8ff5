namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A place to which pedestrians walk, in a road piece that was created at run time.</summary>
public sealed class PedestrianNodeData
{
    /// <summary>Set by the road manager when it creates the node's entity.</summary>
    public int RuntimeID;

    /// <summary>The node's entity while its piece is part of the running city. Set by the road manager.</summary>
    public Entity Entity;
    public RuntimeSegmentCustom? Owner;

    /// <summary>The neighbours along a walkway, or the other side of a crosswalk.</summary>
    public PedestrianNodeData? Previous;
    public PedestrianNodeData? Next;

    /// <summary>Links that were added at run time. Null for none.</summary>
    public List<PedestrianNodeData>? CustomConnectedNodes;

    /// <summary>The next node in the same cell of the road manager's grid.</summary>
    public PedestrianNodeData? NextInHash;
    public Vector3 Position;

    /// <summary>Index of the traffic node at whose crosswalk this node lies, among the nodes of the road piece; -1 for none.</summary>
    public int ConnectedNodeIndex = -1;

    /// <summary>The light group that pedestrians obey here. With -1, they cross while the cars at their crosswalk wait.</summary>
    public int LightIndex = -1;
    public PedestrianNodeType PedestrianNodeType;
    public PedestrianGroupType AllowedGroups = (PedestrianGroupType)(-1);
    public NodeShapeType NodeShapeType;
    public bool CanSpawnInView;
    public float ChanceToSpawn = 1;

    /// <summary>How likely pedestrians are to choose this node among others.</summary>
    public float Weight = 1;

    /// <summary>Distance in metres at which the node counts as reached; 0 for the pedestrian's own value.</summary>
    public float CustomAchieveDistance;
    public float Width = 1;

    /// <summary>Length of a rectangular area, along the node's forward axis.</summary>
    public float Height = 2;

    /// <summary>If true, pedestrians walk to a random point of the node's area, not to its centre.</summary>
    public bool HasMovementRandomOffset = true;

    public bool CrosswalkNode => ConnectedNodeIndex != -1;

    public void ConnectPrevious(PedestrianNodeData previousNode) => previousNode.ConnectNext(this);

    public void ConnectNext(PedestrianNodeData nextNode)
    {
        Next = nextNode;
        nextNode.Previous = this;
    }

    /// <summary>Links the nodes in both directions. A second call adds a second link.</summary>
    public void AddCustomConnection(PedestrianNodeData other)
    {
        (CustomConnectedNodes ??= []).Add(other);
        (other.CustomConnectedNodes ??= []).Add(this);
    }

    /// <summary>Removes one link in both directions.</summary>
    public bool RemoveCustomConnection(PedestrianNodeData other)
    {
        if (!Forget(other))
            return false;
        other.Forget(this);
        return true;
    }

    bool Forget(PedestrianNodeData other)
    {
        var index = CustomConnectedNodes?.FindIndex(node => ReferenceEquals(node, other)) ?? -1;
        if (index < 0)
            return false;
        CustomConnectedNodes!.RemoveAt(index);
        return true;
    }

    /// <summary>The copy belongs to no piece, and isn't linked to other nodes.</summary>
    internal PedestrianNodeData Copy()
    {
        var copy = (PedestrianNodeData)MemberwiseClone();
        copy.ClearLinks();
        return copy;
    }

    public void Clear()
    {
        ClearLinks();
        Position = default;
        ConnectedNodeIndex = -1;
        LightIndex = -1;
        PedestrianNodeType = PedestrianNodeType.Default;
        AllowedGroups = (PedestrianGroupType)(-1);
        NodeShapeType = NodeShapeType.Circle;
        CanSpawnInView = false;
        ChanceToSpawn = 1;
        Weight = 1;
        CustomAchieveDistance = 0;
        Width = 1;
        Height = 2;
        HasMovementRandomOffset = true;
    }

    void ClearLinks()
    {
        RuntimeID = 0;
        Entity = Entity.Null;
        Owner = null;
        Previous = null;
        Next = null;
        CustomConnectedNodes = null;
        NextInHash = null;
    }
}
