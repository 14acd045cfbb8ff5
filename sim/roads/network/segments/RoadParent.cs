namespace Streethaul.Sim.Roads;

/// <summary>The root of an authored road network. It joins the pieces below it and prepares them for baking.</summary>
public sealed class RoadParent : SceneComponent
{
    public List<TrafficLightCrossroad> TrafficLightCrossroads { get; } = [];

    /// <summary>Spacing of the waypoints between two pieces.</summary>
    public float connectionWaypointOffset = 20;

    /// <summary>Cars may appear at the waypoints between two pieces.</summary>
    public bool externalSubNodes = true;

    /// <summary>Nodes close together are merged, not joined by paths.</summary>
    public bool allowMergeNodes;
    public float mergeDistance = 2;

    /// <summary>How far a node looks for its neighbour, 0 for any distance.</summary>
    public float castDistance;

    /// <summary>A node that sees no neighbour ahead also looks up and down.</summary>
    public bool multiAngleRaycast;
    public float pedestrianSubNodeDistance = 20;
    public bool connectCrosswalks;

    /// <summary>Above more parts of the network that don't belong to any piece. They are baked too.</summary>
    public SceneObject? looseParts;

    IEnumerable<RoadSegment> Segments => Object.GetInChildren<RoadSegment>();

    // ---- joining the pieces ----

    public void ConnectSegments() => ConnectSegments(connectionWaypointOffset, multiAngleRaycast, castDistance);

    public void ConnectSegments(float connectionWaypointOffset, bool multiAngleRaycast, float maxConnectionLength) => ConnectSegments(new()
    {
        WaypointStepOffset = connectionWaypointOffset,
        MultiAngleRaycast = multiAngleRaycast,
        MaxConnectionLength = maxConnectionLength,
        ConnectCrosswalks = connectCrosswalks,
        ExternalSubNodes = externalSubNodes,
        AllowMerge = allowMergeNodes,
        MergeDistance = mergeDistance,
    });

    public void ConnectSegments(TrafficNode.AutoConnectionSettings settings)
    {
        PhysicsWorld.Of(Host).Sync();
        foreach (RoadSegment segment in Segments.ToArray())
            segment.ConnectNodes(settings);
    }

    /// <summary>Also replaces the connections that were made before.</summary>
    public void ForceConnectSegments()
    {
        ResetSegments();
        ConnectSegments();
    }

    public void ForceConnectSegments(TrafficNode.AutoConnectionSettings settings)
    {
        ResetSegments();
        ConnectSegments(settings);
    }

    public void ResetSegments()
    {
        foreach (RoadSegment segment in Segments)
            segment.ResetNodes();
    }

    // ---- preparing them for baking ----

    public void BakePathData()
    {
        HashSet<int> ids = [];
        RoadSegment[] segments = [.. Segments];
        foreach (RoadSegment segment in segments)
            segment.BakeTrafficNodes();
        foreach (RoadSegment segment in segments)
            segment.BakePathsIntoNeighbours();
        foreach (RoadSegment segment in segments)
        {
            segment.BakeParts();
            if (segment.Get<TrafficLightCrossroad>() is { } crossroad)
                GiveOwnId(crossroad, ids);
        }
        foreach (IBakeRoad part in looseParts?.GetInChildren<IBakeRoad>().ToArray() ?? [])
            part.Bake();
        ProcessPedestrianNodes();
        ProcessCustomObjects();
        Log.Info("Baking complete.");
    }

    /// <summary>A crossroad that was copied comes with the id of the first.</summary>
    static void GiveOwnId(TrafficLightCrossroad crossroad, HashSet<int> taken)
    {
        if (taken.Contains(crossroad.UniqueId))
        {
            Log.Info($"RoadSegment '{crossroad.Object.Name}' all ids have been regenerated");
            crossroad.TryToGenerateID(force: true);
        }
        taken.Add(crossroad.UniqueId);
    }

    /// <summary>Places the nodes along long walkways.</summary>
    public void ProcessPedestrianNodes()
    {
        foreach (PedestrianNode node in ObjectUtils.FindObjectsOfType<PedestrianNode>())
            node.BakeConnections(pedestrianSubNodeDistance);
    }

    public void ProcessCustomObjects()
    {
        foreach (ICustomObjectBake part in Object.GetInChildren<ICustomObjectBake>().ToArray())
            part.Bake();
    }

    // ---- the list of crossroads ----

    /// <summary>Lists all crossroads below.</summary>
    public void AddCrossroads()
    {
        TrafficLightCrossroads.Clear();
        TrafficLightCrossroads.AddRange(Object.GetInChildren<TrafficLightCrossroad>());
    }

    public void AddCrossRoad(TrafficLightCrossroad crossroad) => TrafficLightCrossroads.TryToAdd(crossroad);
    public void RemoveCrossRoad(TrafficLightCrossroad crossroad) => TrafficLightCrossroads.TryToRemove(crossroad);
}
