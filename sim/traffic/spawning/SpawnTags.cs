namespace Streethaul.Sim.Traffic;

/// <summary>Enabled on a new car that has no target yet beyond the node on which it stands.</summary>
public struct TrafficInitTag;

/// <summary>Enabled on a new car until <see cref="TrafficSpawnerCallbackSystem"/> has reported it.</summary>
public struct TrafficSpawnCallbackTag;

/// <summary>Enabled on obstacles round which traffic has to drive. Disabled on traffic cars.</summary>
public struct TrafficObstacleTag
{
    public TrafficObstacleType ObstacleType;
}

public enum TrafficObstacleType
{
    Dynamic = 0,
    Static = 1,
    Player = 2,
}

/// <summary>On cars with simulated wheels that find the ground by casts.</summary>
public struct TrafficCustomPhysicsTag;

/// <summary>Requests a scene object for the car, from the pool for this entity type.</summary>
public struct CarLoadHullTag
{
    public EntityType TrafficEntityType;
}
