namespace Streethaul.Sim.Roads;

/// <summary>One of the paths that start at a traffic node.</summary>
public struct PathConnectionElement
{
    public int GlobalPathIndex;

    /// <summary>Position hash of the node at the path's end, if streaming has to find that node again; otherwise -1.</summary>
    public int ConnectedHash;

    /// <summary>Position hash of the next node on the path itself; -1 if there is none ahead.</summary>
    public int ConnectedSubHash;

    /// <summary>
    /// Index of the path's waypoint at which the node lies: 0 for the node at the path's start, more for a node on the path.
    /// </summary>
    public int StartLocalNodeIndex;
    public Entity ConnectedNodeEntity;
    public Entity ConnectedSubNodeEntity;

    /// <summary>A traffic light that only cars on this path obey.</summary>
    public Entity CustomLightEntity;

    public readonly bool HasSubNode => ConnectedSubHash != -1;
    public readonly bool SameHash => ConnectedHash == ConnectedSubHash;
    public readonly Entity ClosestConnectedNode => HasSubNode ? ConnectedSubNodeEntity : ConnectedNodeEntity;

    /// <summary>Returns the light that only cars on this path obey, such as an arrow; Null if there is none.</summary>
    /// <param name="start">The node at which the path starts.</param>
    internal static Entity LightOf(EntityManager entities, Entity start, int path)
    {
        if (entities.TryRead<DynamicBuffer<PathConnectionElement>>(start, out var connections))
            foreach (ref var connection in connections)
                if (connection.GlobalPathIndex == path)
                    return connection.CustomLightEntity;
        return Entity.Null;
    }
}

public struct TrafficNodeComponent
{
    public int CrossRoadIndex;

    /// <summary>The traffic light that all cars obey here, or none.</summary>
    public Entity LightEntity;
}

public struct TrafficNodeSettingsComponent
{
    public TrafficNodeType TrafficNodeType;

    /// <summary>1 for a lane that leads into its road piece, -1 for one that leads out of it.</summary>
    public int LaneDirectionSide;
    public int LaneIndex;
    public float ChanceToSpawn;

    /// <summary>How likely cars are to choose this node among others; 0 if none may.</summary>
    public float Weight;
    public float CustomAchieveDistance;
    public bool HasCrosswalk;
    public bool AllowedRouteRandomizeSpawning;
    public bool IsAvailableForSpawn;
    public bool IsAvailableForSpawnTarget;

    public readonly int TrafficNodeTypeFlag => 1 << (int)TrafficNodeType;
    public readonly bool IsClosed => Weight <= 0;
    public readonly bool DestroyNode => TrafficNodeType is TrafficNodeType.DestroyVehicle or TrafficNodeType.TriggerAndDestroy;

    /// <summary>Opens the lane to cars, or closes it. No car drives onto a closed lane, or appears on it.</summary>
    /// <param name="weight">The weight of the lane while it is open.</param>
    public void Open(bool isOpen, float weight)
    {
        Weight = isOpen ? weight : 0;
        IsAvailableForSpawn = isOpen;
        IsAvailableForSpawnTarget = isOpen;
    }
}

/// <summary>How many places are free at a node, and which car has reserved one.</summary>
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
    /// <summary>False while a car blocks the node.</summary>
    public bool IsAvailable;
}

/// <summary>Enabled while the node has a free place and no car blocks it.</summary>
public struct TrafficNodeAvailableTag;
