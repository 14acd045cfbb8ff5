using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>What pedestrians do at a node, and how often they choose it.</summary>
public struct NodeSettingsComponent
{
    public PedestrianNodeType NodeType;
    public PedestrianGroupType AllowedGroups;
    public NodeShapeType NodeShapeType;

    /// <summary>Weight of the node when pedestrians choose among several.</summary>
    public float Weight;

    /// <summary>Sum of the weights of all links that leave the node. Updated whenever a link is added or removed.</summary>
    public float SumWeight;

    /// <summary>Distance in metres at which the node counts as reached; 0 for the usual one.</summary>
    public float CustomAchieveDistance;
    public bool CanSpawnInVision;
    public float ChanceToSpawn;

    /// <summary>
    /// Width of the area in which pedestrians choose their target point; half the width for the shape <see cref="NodeShapeType.Circle"/>.
    /// </summary>
    public float MaxPathWidth;

    /// <summary>Length of a rectangular area, along the node's forward axis.</summary>
    public float Height;

    /// <summary>If false, all pedestrians walk to the middle of the node.</summary>
    public bool HasMovementRandomOffset;

    public readonly bool IsAvailableForSpawnInVision => CanSpawnInVision;

    /// <summary>Whether pedestrians disappear there, for example into a house or a parked car.</summary>
    public readonly bool RemovesPedestrians =>
        NodeType is PedestrianNodeType.House or PedestrianNodeType.CarParking or PedestrianNodeType.TriggerAndDestroy;

    public readonly bool IsAvailableForGroup(PedestrianGroupType group) => (group & AllowedGroups) != 0;

    public readonly bool CanSpawn(XorShift random) => VantrelMathematicsExtension.ChanceDropped(ChanceToSpawn, random);
    public readonly bool CanSpawn() => RandomHelper.ChanceDropped(ChanceToSpawn);
}

public struct NodeCapacityComponent
{
    const int NoLimit = -1;

    /// <summary>-1 for no limit.</summary>
    public int MaxAvailableCount;

    /// <summary>Free places.</summary>
    public int CurrentCount;

    /// <summary>If true, the limit applies to pedestrians who spawn at the node, but not to those who walk to it.</summary>
    public bool IgnoreCapacityForDst;

    public readonly bool IsAvailable => MaxAvailableCount == NoLimit || CurrentCount > 0;
    public readonly bool IsAvailableForTarget => IsAvailable || IgnoreCapacityForDst;

    /// <summary>Returns the capacity after a pedestrian has taken a place.</summary>
    public readonly NodeCapacityComponent Enter() =>
        MaxAvailableCount == NoLimit ? this : this with { CurrentCount = Math.Clamp(CurrentCount - 1, 0, MaxAvailableCount) };

    /// <summary>Returns the capacity after a pedestrian has left his place.</summary>
    public readonly NodeCapacityComponent Leave()
    {
        if (MaxAvailableCount == NoLimit)
            return this;
        var free = Math.Min(MaxAvailableCount, CurrentCount + 1);
        return this with { CurrentCount = free < 0 ? NoLimit : free };
    }
}

/// <summary>The crosswalk to which a node belongs.</summary>
public struct NodeLightSettingsComponent
{
    /// <summary>The traffic light for pedestrians who cross, or none.</summary>
    public Entity LightEntity;
    public bool HasCrosswalk;

    /// <summary>Equal at both ends of a crosswalk; -1 for none.</summary>
    public int CrosswalkIndex;

    /// <summary>Whether both nodes are ends of the same crosswalk.</summary>
    public readonly bool IsCrosswalk(NodeLightSettingsComponent other) =>
        HasCrosswalk
        && other.HasCrosswalk
        && LightEntity == other.LightEntity
        && CrosswalkIndex != -1
        && CrosswalkIndex == other.CrosswalkIndex;
}

/// <summary>A one-way link from a pedestrian node to another.</summary>
public record struct NodeConnectionDataElement
{
    public Entity ConnectedEntity;

    /// <summary>Sum of the weights of the node's links up to and including this one.</summary>
    public float SumWeight;
}

/// <summary>Enabled while pedestrians may spawn at the node.</summary>
public struct NodeAvailableTag;

/// <summary>Pedestrians may spawn at the node even in view of the player.</summary>
public struct NodeCanSpawnInVisionTag;

/// <summary>The node has a limited number of places.</summary>
public struct NodeHasCapacityOptionTag;

/// <summary>The number of pedestrians who may spawn at the node is limited.</summary>
public struct SpawnCapacityTag;

/// <summary>The usual spawner ignores the node, because another one handles it.</summary>
public struct CustomSpawnerTag;
