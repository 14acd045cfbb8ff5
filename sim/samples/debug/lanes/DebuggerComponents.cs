namespace Streethaul.Sim.Samples.Debug;

/// <summary>On the entity that stands for a debugger.</summary>
public struct TrafficRoadDebuggerInfo
{
    public int InstanceId;

    /// <summary>Stands for the debugger's place.</summary>
    public int Hash;
    public bool DisableLaneChanging;
}

[BakingOnly]
public struct TrafficRoadDebuggerInfoBakingData
{
    public DebugRoadLaneData[] DataOfLanes;
}

/// <summary>A chosen lane, while its node may not have its entities yet.</summary>
public struct DebugRoadLaneData
{
    public bool IdleCar, SpawnOnce;
    public float NormalizedPathPosition, SpawnDelay;
    public int SpawnCarModel;
    public Entity NodeScopeEntity;
    public int LaneIndex, LocalPathIndex;

    /// <summary>The lane leads out of the node's piece of road.</summary>
    public bool External;
}

/// <summary>A chosen lane.</summary>
public struct DebugRoadLaneElement
{
    public bool IdleCar, SpawnOnce;
    public float NormalizedPathPosition, SpawnDelay;
    public int SpawnCarModel;

    /// <summary>Where the lane starts.</summary>
    public Entity TrafficNodeEntity;

    /// <summary>Which of the ways on from there; -1 for any.</summary>
    public int LocalPathIndex;

    /// <summary>Has had a car since the last change of the list.</summary>
    public bool Spawned;
}

/// <summary>A test car of the debugger.</summary>
public record struct SpawnedCarDataElement(Entity CarEntity);

/// <summary>A test car that is still to come.</summary>
public struct SpawnCarDelayData
{
    /// <summary>The chosen lane's number.</summary>
    public int Index;

    /// <summary>In the world's seconds.</summary>
    public float SpawnTimestamp;
}

/// <summary>Enabled until the debugger is registered.</summary>
public struct TrafficRoadDebuggerInit;

/// <summary>Stays when the debugger is unloaded, until that has been noticed.</summary>
public struct TrafficRoadDebuggerCleanup : IOutlivesEntity;
