namespace Streethaul.Sim.Traffic;

/// <summary>What a traffic car consists of, and what moves it.</summary>
public enum EntityType
{
    /// <summary>An entity with its own physics body, shown by a scene object.</summary>
    HybridEntitySimplePhysics = 0,

    /// <summary>An entity with its own physics body, on wheels that find the ground by casts. It is shown by a scene object.</summary>
    HybridEntityCustomPhysics = 1,
    PureEntityCustomPhysics = 2,
    PureEntitySimplePhysics = 3,

    /// <summary>An entity without a physics body.</summary>
    PureEntityNoPhysics = 4,

    /// <summary>The scene object drives by its own physics, and the entity follows it.</summary>
    HybridEntityScenePhysics = 5,
}

public static class EntityTypes
{
    /// <summary>Whether the car is carried by simulated wheels.</summary>
    public static bool IsCustomPhysics(this EntityType type) =>
        type is EntityType.HybridEntityCustomPhysics or EntityType.PureEntityCustomPhysics or EntityType.HybridEntityScenePhysics;

    public static bool IsSimplePhysics(this EntityType type) =>
        type is EntityType.HybridEntitySimplePhysics or EntityType.PureEntitySimplePhysics;

    public static bool IsNoPhysics(this EntityType type) => type == EntityType.PureEntityNoPhysics;

    /// <summary>Whether the car has a scene object.</summary>
    public static bool IsHybrid(this EntityType type) =>
        type is EntityType.HybridEntitySimplePhysics or EntityType.HybridEntityCustomPhysics or EntityType.HybridEntityScenePhysics;

    public static bool IsScene(this EntityType type) => type == EntityType.HybridEntityScenePhysics;

    public static PhysicsSimulationType Simulation(this EntityType type) =>
        type.IsScene() ? PhysicsSimulationType.HybridScene
        : type.IsCustomPhysics() ? PhysicsSimulationType.CustomKelvo
        : PhysicsSimulationType.Simple;
}

/// <summary>
/// Which physics traffic cars use. Not to be confused with
/// <see cref="Sim.PhysicsSimulationType"/>, which says whether entities have any.
/// </summary>
public enum PhysicsSimulationType
{
    CustomKelvo = 0,
    HybridScene = 1,
    Simple = 2,
}

/// <summary>How a car finds the cars ahead of it.</summary>
public enum DetectObstacleMode
{
    /// <summary>By the cars on its paths, and by casts.</summary>
    Hybrid = 0,
    CalculateOnly = 1,
    RaycastOnly = 2,
}

/// <summary>How a car finds pedestrians ahead of it.</summary>
public enum DetectNpcMode
{
    Disabled = 0,
    Calculate = 1,
    Raycast = 2,
}

public enum SimplePhysicsSimulationType
{
    CarInput = 0,
    FollowTarget = 1,
}
