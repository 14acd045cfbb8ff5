namespace Streethaul.Sim.Traffic;

public enum TrafficPublicType
{
    Bus = 0,
    Train = 1,
}

/// <summary>On a route of public transport.</summary>
public struct TrafficPublicRouteSettings
{
    public int MaxVehicleCount;

    /// <summary>The square of the smallest distance, in metres, between a new vehicle and the others of the route.</summary>
    public float PreferredIntervalDistanceSQ;

    /// <summary>Whether vehicles may be spawned in the player's view.</summary>
    public bool IgnoreCamera;
    public TrafficPublicType TrafficPublicType;

    /// <summary>-1 for none, so that no vehicle drives the route.</summary>
    public int VehicleModel;
}

public struct TrafficPublicRouteCapacityComponent
{
    /// <summary>Number of vehicles on the route, including those that are about to be created.</summary>
    public int CurrentVehicleCount;

    /// <summary>
    /// Whether the route once had all its vehicles. Further ones only replace others, so they appear where the player doesn't see it.
    /// </summary>
    public bool WasFull;
}

/// <summary>On vehicles of public transport.</summary>
public struct TrafficPublicTag;

/// <summary>Holds a new vehicle's position on its route until the vehicle has been created.</summary>
public struct RouteTempEntitySettingsComponent
{
    public Entity RouteEntity;

    /// <summary>Index of the node to which the vehicle drives first.</summary>
    public int RouteIndex;
    public int RouteLength;
    public TrafficPublicType TrafficPublicType;
}

public sealed record TrafficPublicSpawnerSettings
{
    /// <summary>Seconds between two spawns.</summary>
    public float SpawnFrequency { get; init; } = 2;

    /// <summary>Has no effect, since collections grow by themselves.</summary>
    public int RouteHashMapCapacity { get; init; } = 50;
}

public struct TrafficPublicSpawnerSettingsReference
{
    public TrafficPublicSpawnerSettings Config;
}

public sealed class TrafficPublicSpawnerSettingsAuthoring
    : RecordConfigAuthoring<TrafficPublicSpawnerSettingsReference, TrafficPublicSpawnerSettings>
{
    public override TrafficPublicSpawnerSettingsReference CreateConfig(TrafficPublicSpawnerSettings blobRef) => new() { Config = blobRef };
}
