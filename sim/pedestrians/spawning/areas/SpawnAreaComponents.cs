using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>On a node round which groups of people stand.</summary>
public struct SpawnAreaComponent
{
    public PedestrianAreaShapeType AreaType;

    /// <summary>Half the side of a square, or a circle's radius, in metres.</summary>
    public float AreaSize;

    /// <summary>The least number of groups, and the first that is too many.</summary>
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

/// <summary>Enabled to ask for the area's people.</summary>
public struct NodeAreaSpawnRequestedTag;

/// <summary>Enabled while the area has got them.</summary>
public struct NodeAreaSpawnedTag;
