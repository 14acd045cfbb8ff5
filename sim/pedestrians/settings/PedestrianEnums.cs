namespace Streethaul.Sim.Pedestrians;

/// <summary>When people wear a skin.</summary>
public enum NpcSkinType
{
    RigShowOnlyInView = 0,
    RigShowAlways = 3,
    NoSkin = 5,
}

/// <summary>Who draws people: an animated scene object each, the crowd's baked animation, or both by distance.</summary>
public enum NpcRigType
{
    HybridLegacy = 0,
    PureGPU = 1,
    HybridAndGPU = 2,
    HybridOnRequestAndGPU = 3,
    HybridShapeGPU = 4,

    // Rigs of packages that a project may bring along.
    Morvath = 5,
    MorvathHybrid = 6,
    Zelkin = 7,
    ZelkinHybrid = 8,
}

/// <summary>Whether people have bodies in the physics.</summary>
public enum EntityType
{
    NoPhysics = 0,
    Physics = 1,
}

/// <summary>How it is found out that a car has hit somebody.</summary>
public enum CollisionType
{
    Calculate = 0,
    Physics = 1,
    Disabled = 2,
}

/// <summary>How people keep clear of cars and of each other.</summary>
public enum ObstacleAvoidanceType
{
    Disabled = 0,
    SimpleNavMesh = 1,
    LocalAvoidance = 2,
    ExternalAgents = 3,
    CrowdAvoidance = 4,
    CrowdAvoidanceNavMesh = 5,
}

public enum ObstacleAvoidanceMethod
{
    Simple = 0,
    FindNeighbors = 1,
}

public enum NpcNavigationType
{
    /// <summary>Plan a path only round an obstacle.</summary>
    Temp = 0,

    /// <summary>Plan a path to every node.</summary>
    Persist = 1,
}

public enum RagdollType
{
    Default = 0,
    Custom = 1,
}

/// <summary>What a place does to the people near it.</summary>
public enum TriggerAreaType
{
    Default = 0,
    FearPointTrigger = 1,
}
