namespace Streethaul.Sim.Traffic;

/// <summary>Enabled while a car gets round an obstacle.</summary>
public struct TrafficAvoidanceTag;

/// <summary>Added to a car that has hit something, until it drives on.</summary>
public struct TrafficCollidedTag;

/// <summary>Finds out that a car gives full throttle and goes nowhere.</summary>
public struct TrafficSceneStuckInfoComponent
{
    /// <summary>Simulation time at which the watch began; 0 for none.</summary>
    public float SavedTimestamp;

    /// <summary>Where the car stood then: x and z.</summary>
    public Vector2 SavedPosition;

    /// <summary>No reaction before this time.</summary>
    public float NextTime;
    public AvoidanceState State;
}

/// <summary>How long a car has been held up at a node by the same kind of obstacle.</summary>
public struct TrafficAtLightData
{
    /// <summary>The node; none while the car isn't held up.</summary>
    public Entity CachedEntity;
    public ObstacleType CachedObstacleType;
    public float StartTime;
}
