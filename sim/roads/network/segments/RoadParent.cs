namespace Streethaul.Sim.Roads;

/// <summary>The root of an authored road network. It connects the pieces below it, and prepares them for baking.</summary>
public sealed class RoadParent : SceneComponent
{
    public List<TrafficLightCrossroad> TrafficLightCrossroads { get; } = [];

    /// <summary>Distance between the waypoints on paths between two pieces, in metres.</summary>
    public float connectionWaypointOffset = 20;

    /// <summary>Cars may be spawned at the waypoints between two pieces.</summary>
    public bool externalSubNodes = true;

    /// <summary>If true, nodes that are close together are merged, not connected by paths.</summary>
    public bool allowMergeNodes;
    public float mergeDistance = 2;

    /// <summary>How far a node searches for its neighbour, in metres; 0 for any distance.</summary>
    public float castDistance;

    /// <summary>If true, a node without a neighbour straight ahead also searches upwards and downwards.</summary>
    public bool multiAngleRaycast;
    public float pedestrianSubNodeDistance = 20;
    public bool connectCrosswalks;

    /// <summary>The parent of parts that belong to no road piece. They are baked too.</summary>
    public SceneObject? looseParts;

    IEnumerable<RoadSegment> Segments => Object.GetInChildren<RoadSegment>();

    // ---- connecting the pieces ----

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
        foreach (var segment in Segments.ToArray())
            segment.ConnectNodes(settings);
    }

    /// <summary>Like <see cref="ConnectSegments()"/>, but also replaces existing connections.</summary>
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
        foreach (var segment in Segments)
            segment.ResetNodes();
    }

    // ---- preparing the pieces for baking ----

    public void BakePathData()
    {
        HashSet<int> ids = [];
        RoadSegment[] segments = [.. Segments];
        foreach (var segment in segments)
            segment.BakeTrafficNodes();
        foreach (var segment in segments)
            segment.BakePathsIntoNeighbours();
        foreach (var segment in segments)
        {
            segment.BakeParts();
            if (segment.Get<TrafficLightCrossroad>() is { } crossroad)
                GiveOwnId(crossroad, ids);
        }
        foreach (var part in looseParts?.GetInChildren<IBakeRoad>().ToArray() ?? [])
            part.Bake();
        ProcessPedestrianNodes();
        ProcessCustomObjects();
        Log.Info("Baking complete.");
    }

    /// <summary>A copied junction has the id of the original, so it needs a new one.</summary>
    static void GiveOwnId(TrafficLightCrossroad crossroad, HashSet<int> taken)
    {
        if (taken.Contains(crossroad.UniqueId))
        {
            Log.Info($"RoadSegment '{crossroad.Object.Name}' all ids have been regenerated");
            crossroad.TryToGenerateID(force: true);
        }
        taken.Add(crossroad.UniqueId);
    }

    /// <summary>Decides how many nodes baking adds along long walkways.</summary>
    public void ProcessPedestrianNodes()
    {
        foreach (var node in ObjectUtils.FindObjectsOfType<PedestrianNode>())
            node.BakeConnections(pedestrianSubNodeDistance);
    }

    public void ProcessCustomObjects()
    {
        foreach (var part in Object.GetInChildren<ICustomObjectBake>().ToArray())
            part.Bake();
    }

    // ---- the list of junctions ----

    /// <summary>Lists all junctions below this object.</summary>
    public void AddCrossroads()
    {
        TrafficLightCrossroads.Clear();
        TrafficLightCrossroads.AddRange(Object.GetInChildren<TrafficLightCrossroad>());
    }

    public void AddCrossRoad(TrafficLightCrossroad crossroad) => TrafficLightCrossroads.TryToAdd(crossroad);
    public void RemoveCrossRoad(TrafficLightCrossroad crossroad) => TrafficLightCrossroads.TryToRemove(crossroad);
}
