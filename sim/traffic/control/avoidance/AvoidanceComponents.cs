namespace Streethaul.Sim.Traffic;

/// <summary>Enabled while a car drives round an obstacle or backs up from one.</summary>
public struct TrafficAvoidanceTag;

/// <summary>Added to a car that has hit something, until it drives on.</summary>
public struct TrafficCollidedTag;

/// <summary>Used to detect a car that tries to drive but doesn't move.</summary>
public struct TrafficSceneStuckInfoComponent
{
    /// <summary>Simulation time since which the car has been watched; 0 while it isn't.</summary>
    public float SavedTimestamp;

    /// <summary>The car's position at that time: x and z.</summary>
    public Vector2 SavedPosition;

    /// <summary>Simulation time before which the car doesn't count as stuck.</summary>
    public float NextTime;
    public AvoidanceState State;
}

/// <summary>How long a car has been held up at a node by the same kind of obstacle.</summary>
public struct TrafficAtLightData
{
    /// <summary>The node, or Null while the car isn't held up.</summary>
    public Entity CachedEntity;
    public ObstacleType CachedObstacleType;
    public float StartTime;

    /// <summary>The path on which the car waits, and since when it has been there.</summary>
    public int Path;
    public float OnPathSince;
}
