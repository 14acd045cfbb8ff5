namespace Streethaul.Sim.Samples.Debug;

/// <summary>On the entity of a debugger: tells which debugger it is.</summary>
public struct TrafficRoadDebuggerInfo
{
    public int InstanceId;

    /// <summary>The hash of the debugger's position.</summary>
    public int Hash;
    public bool DisableLaneChanging;
}

[BakingOnly]
public struct TrafficRoadDebuggerInfoBakingData
{
    public DebugRoadLaneData[] DataOfLanes;
}

/// <summary>A lane of a debugger before the entities of the road's lanes are baked.</summary>
public struct DebugRoadLaneData
{
    public bool IdleCar, SpawnOnce;
    public float NormalizedPathPosition, SpawnDelay;
    public int SpawnCarModel;
    public Entity NodeScopeEntity;
    public int LaneIndex, LocalPathIndex;

    /// <summary>Whether the lane leads out of the node's road piece.</summary>
    public bool External;
}

/// <summary>A lane on which a debugger spawns a test car.</summary>
public struct DebugRoadLaneElement
{
    public bool IdleCar, SpawnOnce;
    public float NormalizedPathPosition, SpawnDelay;
    public int SpawnCarModel;

    /// <summary>The node at which the lane starts.</summary>
    public Entity TrafficNodeEntity;

    /// <summary>Which of the paths that start at this node the car takes; -1 for any.</summary>
    public int LocalPathIndex;

    /// <summary>Whether this lane has had its only car. It stays false without <see cref="SpawnOnce"/>.</summary>
    public bool Spawned;
}

/// <summary>A test car that a debugger has spawned.</summary>
public record struct SpawnedCarDataElement(Entity CarEntity);

/// <summary>A test car that is spawned after a delay.</summary>
public struct SpawnCarDelayData
{
    /// <summary>Index of the debugger's lane.</summary>
    public int Index;

    /// <summary>When the car is spawned, in seconds on the world's clock.</summary>
    public float SpawnTimestamp;
}

/// <summary>Enabled until the debugger is registered.</summary>
public struct TrafficRoadDebuggerInit;

/// <summary>Remains after the debugger's entity was unloaded, until the debugger is unregistered.</summary>
public struct TrafficRoadDebuggerCleanup : IOutlivesEntity;
