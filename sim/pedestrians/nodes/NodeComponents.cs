using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>What people do at a pedestrian node, and how likely they come.</summary>
public struct NodeSettingsComponent
{
    public PedestrianNodeType NodeType;
    public PedestrianGroupType AllowedGroups;
    public NodeShapeType NodeShapeType;

    /// <summary>How likely people choose this node among others.</summary>
    public float Weight;

    /// <summary>The weights of all links that leave the node. Written together with them.</summary>
    public float SumWeight;

    /// <summary>At which distance people have arrived; 0 leaves it to them.</summary>
    public float CustomAchieveDistance;
    public bool CanSpawnInVision;
    public float ChanceToSpawn;

    /// <summary>Half the size of the area in which people choose their target point.</summary>
    public float MaxPathWidth;

    /// <summary>The other extent of a rectangular area.</summary>
    public float Height;

    /// <summary>Off, everybody walks to the middle.</summary>
    public bool HasMovementRandomOffset;
}

public struct NodeCapacityComponent
{
    /// <summary>-1 for no limit.</summary>
    public int MaxAvailableCount;

    /// <summary>Free places.</summary>
    public int CurrentCount;

    /// <summary>The limit holds for people who appear here, not for those who walk here.</summary>
    public bool IgnoreCapacityForDst;
}

/// <summary>The crossing to which a node belongs.</summary>
public struct NodeLightSettingsComponent
{
    /// <summary>The traffic light that people obey when they cross, or none.</summary>
    public Entity LightEntity;
    public bool HasCrosswalk;

    /// <summary>The same at both ends of a crossing; -1 for none.</summary>
    public int CrosswalkIndex;
}

/// <summary>One way on from a pedestrian node. The way back is a link of its own.</summary>
public record struct NodeConnectionDataElement
{
    public Entity ConnectedEntity;

    /// <summary>The weights of the node's links up to and including this one.</summary>
    public float SumWeight;
}

/// <summary>Enabled while people may appear at the node.</summary>
public struct NodeAvailableTag;

/// <summary>People may appear here though the player sees it.</summary>
public struct NodeCanSpawnInVisionTag;
