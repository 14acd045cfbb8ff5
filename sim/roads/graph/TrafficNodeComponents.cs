namespace Streethaul.Sim.Roads;

/// <summary>One path that leaves a traffic node. The node's buffer holds them in its own order.</summary>
public struct PathConnectionElement
{
    public int GlobalPathIndex;

    /// <summary>Place hash of the node that the path leads to, where streaming has to find it again; else -1.</summary>
    public int ConnectedHash;

    /// <summary>Place hash of the next node on the path itself; -1 if there is none ahead.</summary>
    public int ConnectedSubHash;

    /// <summary>The waypoint at which this element starts.</summary>
    public int StartLocalNodeIndex;
    public Entity ConnectedNodeEntity;
    public Entity ConnectedSubNodeEntity;

    /// <summary>A traffic light for this path alone.</summary>
    public Entity CustomLightEntity;

    public readonly bool HasSubNode => ConnectedSubHash != -1;
    public readonly bool SameHash => ConnectedHash == ConnectedSubHash;
    public readonly Entity ClosestConnectedNode => HasSubNode ? ConnectedSubNodeEntity : ConnectedNodeEntity;
}

public struct TrafficNodeComponent
{
    public int CrossRoadIndex;

    /// <summary>The traffic light that all vehicles obey here, or none.</summary>
    public Entity LightEntity;
}

public struct TrafficNodeSettingsComponent
{
    public TrafficNodeType TrafficNodeType;
    public int LaneDirectionSide;
    public int LaneIndex;
    public float ChanceToSpawn;

    /// <summary>How likely vehicles choose this way among others; 0 for a way that none shall take.</summary>
    public float Weight;
    public float CustomAchieveDistance;
    public bool HasCrosswalk;
    public bool AllowedRouteRandomizeSpawning;
    public bool IsAvailableForSpawn;
    public bool IsAvailableForSpawnTarget;

    public readonly int TrafficNodeTypeFlag => 1 << (int)TrafficNodeType;
    public readonly bool IsClosed => Weight <= 0;
    public readonly bool DestroyNode => TrafficNodeType is TrafficNodeType.DestroyVehicle or TrafficNodeType.TriggerAndDestroy;
}

/// <summary>How many cars may still come here, and which one holds the place.</summary>
public struct TrafficNodeCapacityComponent
{
    /// <summary>Free places; -1 for no limit.</summary>
    public int Capacity;
    public Entity PedestrianNodeEntity;
    public Entity CarEntity;

    public readonly bool HasCar => CarEntity != Entity.Null;
    public readonly bool HasSlots => Capacity is -1 or > 0;
}

public struct TrafficNodeAvailableComponent
{
    /// <summary>False while a vehicle stands on the node.</summary>
    public bool IsAvailable;
}

/// <summary>Enabled while the node is free and has places.</summary>
public struct TrafficNodeAvailableTag;
