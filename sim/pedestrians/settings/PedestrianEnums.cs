namespace Streethaul.Sim.Pedestrians;

/// <summary>When pedestrians have a skin, so that they can be seen.</summary>
public enum NpcSkinType
{
    RigShowOnlyInView = 0,
    RigShowAlways = 3,
    NoSkin = 5,
}

/// <summary>How pedestrians are drawn: as scene objects, by the baked crowd animation, or by both in turn.</summary>
public enum NpcRigType
{
    HybridLegacy = 0,
    PureGPU = 1,
    HybridAndGPU = 2,
    HybridOnRequestAndGPU = 3,
    HybridShapeGPU = 4,

    // Rigs from optional packages.
    Morvath = 5,
    MorvathHybrid = 6,
    Zelkin = 7,
    ZelkinHybrid = 8,
}

/// <summary>Whether pedestrians have a physics body.</summary>
public enum EntityType
{
    NoPhysics = 0,
    Physics = 1,
}

/// <summary>How the game detects that a car has hit a pedestrian.</summary>
public enum CollisionType
{
    Calculate = 0,
    Physics = 1,
    Disabled = 2,
}

/// <summary>How pedestrians keep clear of cars and of each other.</summary>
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
    /// <summary>Plans a path only to get round an obstacle.</summary>
    Temp = 0,

    /// <summary>Plans a path to every node.</summary>
    Persist = 1,
}

public enum RagdollType
{
    Default = 0,
    Custom = 1,
}

/// <summary>The effect of an area on the pedestrians in it.</summary>
public enum TriggerAreaType
{
    Default = 0,
    FearPointTrigger = 1,
}
