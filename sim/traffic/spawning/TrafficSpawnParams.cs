using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Describes a car that the spawner is to create.</summary>
public struct TrafficSpawnParams
{
    /// <summary>Whether the car belongs to the first fill of the city. This has no effect on how it is spawned.</summary>
    public bool isStartSpawn;
    public Vector3 spawnPosition;
    public Quaternion spawnRotation;

    /// <summary>The car's first target. Used unchanged if <see cref="customSpawnData"/> is set.</summary>
    public TrafficDestinationComponent destinationComponent;
    public TrafficPathComponent trafficPathComponent;
    public PathConnectionType pathConnectionType;

    /// <summary>Metres per second.</summary>
    public Vector3 velocity;
    public Entity targetNodeEntity;
    public Entity previousNodeEntity;
    public Entity spawnNodeEntity;

    /// <summary>Metres per second.</summary>
    public float speedLimit;
    public bool hasDriver;

    /// <summary>Whether the car first stops its engine, and then loses its driver.</summary>
    public bool hasStoppingEngine;

    /// <summary>-1 for any model.</summary>
    public int carModelIndex;
    public int globalPathIndex;

    /// <summary>0 for the model's default.</summary>
    public int customInitialHealth;

    /// <summary>Whether place, nodes and target are given, so that the spawner doesn't search for them.</summary>
    public bool customSpawnData;
    public TrafficCustomInitType trafficCustomInit;
    public Entity customRelatedEntityIndex;
    public int customInitIndex;

    public TrafficSpawnParams(Vector3 spawnPosition, Quaternion spawnRotation, TrafficDestinationComponent destinationComponent = default)
    {
        this.spawnPosition = spawnPosition;
        this.spawnRotation = spawnRotation;
        this.destinationComponent = destinationComponent;
    }

    public readonly bool CustomSpawnSystem => trafficCustomInit == TrafficCustomInitType.TrafficPublic;

    public void Reset() => carModelIndex = -1;
}

/// <summary>The purpose of a new car. It decides which extra component the car gets.</summary>
public enum TrafficCustomInitType
{
    Default = 0,
    TrafficPublic = 1,
    RoadSegmentDebug = 2,
    PlayerControlled = 3,
    UserCallback = 4,
}

/// <summary>On a new vehicle of public transport until it has got its route.</summary>
public struct TrafficPublicInitComponent
{
    public Entity RouteEntitySettings;
}

/// <summary>On a new car that belongs to one road piece.</summary>
public struct TrafficRoadSegmentInitComponent
{
    public int HashID;
}

/// <summary>On a new car that the player will drive.</summary>
public struct TrafficPlayerSelected;
