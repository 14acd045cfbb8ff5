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

    /// <summary>Nearer than this to one of the route's vehicles no other appears. In square metres.</summary>
    public float PreferredIntervalDistanceSQ;

    /// <summary>Vehicles may appear where the player looks.</summary>
    public bool IgnoreCamera;
    public TrafficPublicType TrafficPublicType;

    /// <summary>-1 for none: then nothing drives the route.</summary>
    public int VehicleModel;
}

public struct TrafficPublicRouteCapacityComponent
{
    /// <summary>The vehicles on the route, with those that are on their way to it.</summary>
    public int CurrentVehicleCount;
}

/// <summary>On vehicles of public transport.</summary>
public struct TrafficPublicTag;

/// <summary>Carries a new vehicle's place on its route until the vehicle is there.</summary>
public struct RouteTempEntitySettingsComponent
{
    public Entity RouteEntity;

    /// <summary>The place ahead.</summary>
    public int RouteIndex;
    public int RouteLength;
    public TrafficPublicType TrafficPublicType;
}

public sealed record TrafficPublicSpawnerSettings
{
    /// <summary>Seconds between two new vehicles.</summary>
    public float SpawnFrequency { get; init; } = 2;

    /// <summary>Has no effect: collections grow by themselves.</summary>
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
