using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Marks a node around which groups of pedestrians stand.</summary>
public struct SpawnAreaComponent
{
    public PedestrianAreaShapeType AreaType;

    /// <summary>Half the side of a square, or the radius of a circle, in metres.</summary>
    public float AreaSize;

    /// <summary>Range for the number of groups. The maximum is excluded, unless both are equal.</summary>
    public int MinSpawnCount;
    public int MaxSpawnCount;
}

/// <summary>How long the groups talk, in seconds.</summary>
public struct TalkAreaSettingsComponent
{
    public bool UnlimitedTalkTime;
    public float MinTalkTime;
    public float MaxTalkTime;
}

public struct NodeTalkAreaTag;

/// <summary>Enabled to request the pedestrians of the area.</summary>
public struct NodeAreaSpawnRequestedTag;

/// <summary>Enabled once the pedestrians of the area have spawned.</summary>
public struct NodeAreaSpawnedTag;
