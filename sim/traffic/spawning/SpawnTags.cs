namespace Streethaul.Sim.Traffic;

/// <summary>Enabled on a car that stands at its own target and has no further one yet.</summary>
public struct TrafficInitTag;

/// <summary>Enabled on a new car whose spawning somebody wants to hear of.</summary>
public struct TrafficSpawnCallbackTag;

/// <summary>On what isn't traffic, yet stands in its way; on traffic cars it is disabled.</summary>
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

/// <summary>On cars that drive on wheels which feel the ground by casts.</summary>
public struct TrafficCustomPhysicsTag;

/// <summary>Asks for a scene object of the car's model, and tells from which pool.</summary>
public struct CarLoadHullTag
{
    public EntityType TrafficEntityType;
}
