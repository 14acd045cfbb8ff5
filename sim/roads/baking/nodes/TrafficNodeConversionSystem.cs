namespace Streethaul.Sim.Roads;

/// <summary>
/// Turns the baked traffic nodes into a network: completes their lanes, gives each path its global index, and stores for each lane
/// where its paths lead. The systems after this one read the indexes here.
/// </summary>
[RunsAfter<TrafficLightConversionSystem>]
public sealed class TrafficNodeConversionSystem : BakingSystem
{
    Query scopes = null!;

    public Dictionary<int, int> InstanceIdToGlobalIndexPathMap { get; } = [];

    /// <summary>All paths by their global index.</summary>
    public List<PathBlobDataTemp> PathConnectingMap { get; } = [];

    /// <summary>Number of lanes in the network.</summary>
    public int NodeIndex { get; private set; }

    protected override void OnCreate()
    {
        scopes = Entities.Query().All<TrafficNodeScopeBakingData, TrafficNodeCrossroadRef>();
        RunsOnlyWith(scopes);
    }

    protected override void OnUpdate()
    {
        PathConnectingMap.Clear();
        InstanceIdToGlobalIndexPathMap.Clear();
        var nodes = scopes.ToArray();
        var lanes = new BakedLanes(Entities);
        for (var i = 0; i < nodes.Length; i++)
        {
            ref var scope = ref Entities.Write<TrafficNodeScopeBakingData>(nodes[i]);
            scope.CrossWalkIndex = i;
            scope.TempNode = lanes.IsMergedAway(nodes[i], scope);
        }
        foreach (var node in nodes)
            lanes.Finish(node);
        NodeIndex = lanes.Count;

        var connections = new BakedConnections(this, new SectionBorders(Entities, lanes.LanesToMerged));
        foreach (var node in nodes)
            connections.Connect(node);
        connections.Finish();
    }
}
