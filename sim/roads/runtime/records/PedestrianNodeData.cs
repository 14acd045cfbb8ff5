namespace Streethaul.Sim.Roads.Runtime;

/// <summary>A place that people walk to, in a road piece that was made at run time.</summary>
public sealed class PedestrianNodeData
{
    /// <summary>Given by the road manager together with the node's entity.</summary>
    public int RuntimeID;

    /// <summary>The node in the world, while its segment is part of it. Written by the road manager.</summary>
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

    /// <summary>The traffic node at whose crosswalk this one lies, by its place in the segment; -1 for none.</summary>
    public int ConnectedNodeIndex = -1;

    /// <summary>The light group of the crossroad that people obey here; -1 for none.</summary>
    public int LightIndex = -1;
    public PedestrianNodeType PedestrianNodeType;
    public PedestrianGroupType AllowedGroups = (PedestrianGroupType)(-1);
    public NodeShapeType NodeShapeType;
    public bool CanSpawnInView;
    public float ChanceToSpawn = 1;

    /// <summary>How likely people choose this node among others.</summary>
    public float Weight = 1;

    /// <summary>At which distance people have arrived; 0 leaves it to them.</summary>
    public float CustomAchieveDistance;
    public float Width = 1;

    /// <summary>The depth of a rectangle.</summary>
    public float Height = 2;

    /// <summary>People walk to a random point of the area rather than to its middle.</summary>
    public bool HasMovementRandomOffset = true;

    public bool CrosswalkNode => ConnectedNodeIndex != -1;

    public void ConnectPrevious(PedestrianNodeData previousNode) => previousNode.ConnectNext(this);

    public void ConnectNext(PedestrianNodeData nextNode)
    {
        Next = nextNode;
        nextNode.Previous = this;
    }

    /// <summary>Links both ways. A second call links a second time.</summary>
    public void AddCustomConnection(PedestrianNodeData other)
    {
        (CustomConnectedNodes ??= []).Add(other);
        (other.CustomConnectedNodes ??= []).Add(this);
    }

    /// <summary>Removes one link, both ways.</summary>
    public bool RemoveCustomConnection(PedestrianNodeData other)
    {
        if (!Forget(other))
            return false;
        other.Forget(this);
        return true;
    }

    bool Forget(PedestrianNodeData other)
    {
        int index = CustomConnectedNodes?.FindIndex(node => ReferenceEquals(node, other)) ?? -1;
        if (index < 0)
            return false;
        CustomConnectedNodes!.RemoveAt(index);
        return true;
    }

    public void Clear()
    {
        RuntimeID = 0;
        Entity = Entity.Null;
        Owner = null;
        Previous = null;
        Next = null;
        CustomConnectedNodes = null;
        NextInHash = null;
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
}
