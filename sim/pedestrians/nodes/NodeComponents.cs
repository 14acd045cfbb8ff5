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

    public readonly bool IsAvailableForSpawnInVision => CanSpawnInVision;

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

    /// <summary>The limit holds for people who appear here, not for those who walk here.</summary>
    public bool IgnoreCapacityForDst;

    public readonly bool IsAvailable => MaxAvailableCount == NoLimit || CurrentCount > 0;
    public readonly bool IsAvailableForTarget => IsAvailable || IgnoreCapacityForDst;

    /// <summary>The capacity once one more has come.</summary>
    public readonly NodeCapacityComponent Enter() =>
        MaxAvailableCount == NoLimit ? this : this with { CurrentCount = Math.Clamp(CurrentCount - 1, 0, MaxAvailableCount) };

    /// <summary>The capacity once one has left.</summary>
    public readonly NodeCapacityComponent Leave()
    {
        if (MaxAvailableCount == NoLimit)
            return this;
        int free = Math.Min(MaxAvailableCount, CurrentCount + 1);
        return this with { CurrentCount = free < 0 ? NoLimit : free };
    }
}

/// <summary>The crossing to which a node belongs.</summary>
public struct NodeLightSettingsComponent
{
    /// <summary>The traffic light that people obey when they cross, or none.</summary>
    public Entity LightEntity;
    public bool HasCrosswalk;

    /// <summary>The same at both ends of a crossing; -1 for none.</summary>
    public int CrosswalkIndex;

    /// <summary>Whether both nodes are ends of one crossing.</summary>
    public readonly bool IsCrosswalk(NodeLightSettingsComponent other) =>
        HasCrosswalk
        && other.HasCrosswalk
        && LightEntity == other.LightEntity
        && CrosswalkIndex != -1
        && CrosswalkIndex == other.CrosswalkIndex;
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

/// <summary>Only so many people have room at the node.</summary>
public struct NodeHasCapacityOptionTag;

/// <summary>Only so many people may appear at the node.</summary>
public struct SpawnCapacityTag;

/// <summary>Another spawner than the usual one sees to the node.</summary>
public struct CustomSpawnerTag;
