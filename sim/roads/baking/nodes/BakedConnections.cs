/*
 * Numbers the paths of baked traffic nodes and replaces the provisional values in the lanes'
 * PathConnectionElement buffers. Connect takes one node at a time: it counts and places each lane,
 * gives each of its paths an index in system.PathConnectingMap, finds the lane where the path ends
 * and chains the nodes along it. The borders mark links between sections, for which lanes need
 * their TrafficNodeCrossroadRef first. Finish writes the totals, so it comes after the last
 * Connect.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Roads;

/// <summary>Gives each path its global index, and stores for each lane and each node along a path where the paths lead.</summary>
sealed class BakedConnections(TrafficNodeConversionSystem system, SectionBorders borders)
{
    readonly EntityManager entities = system.Entities;
    int nodeCount;

    readonly CullStateList cullStates =
        system.Entities.HasSingleton<CitySpawnConfigReference>()
            ? system.Entities.Singleton<CitySpawnConfigReference>().Config.TrafficNodeStateList
            : default;

    public void Connect(Entity node)
    {
        var scope = entities.Read<TrafficNodeScopeBakingData>(node);
        foreach (var lane in scope.RightLaneEntities)
            Connect(scope, lane, isRight: true);
        // BakedLanes.Finish gives the left lanes of such a node the DestroyNodeEditorTag, so their
        // paths get no index here.
        if (scope.TempNode)
            return;
        foreach (var lane in scope.LeftLaneEntities)
            Connect(scope, lane, isRight: false);
    }

    public void Finish()
    {
        if (!entities.HasSingleton<RoadStatConfig>())
            return;
        ref var statistics = ref entities.Singleton<RoadStatConfig>();
        statistics.TrafficNodeTotal = nodeCount;
        borders.Count(ref statistics);
    }

    void Connect(in TrafficNodeScopeBakingData scope, TrafficNodeTempData lane, bool isRight)
    {
        AddNode(lane.Entity);
        // The range runs through the whole node's paths, end excluded, while the lane's buffer
        // holds only its own. With 3 and 5, paths 3 and 4 go with buffer elements 0 and 1.
        for (var i = lane.MinPathSettingsIndex; i < lane.MaxPathSettingsIndex; i++)
            Connect(scope, lane.Entity, i - lane.MinPathSettingsIndex, ref scope.PathTempSettingsDatas[i], isRight);
    }

    void AddNode(Entity node)
    {
        nodeCount++;
        entities.Add(node, CullComponentsExtension.GetComponentSet(cullStates));
        borders.Place(node);
    }

    void Connect(in TrafficNodeScopeBakingData scope, Entity lane, int localIndex, ref PathTempSettingsData path, bool isRight)
    {
        // Comes first, as AddSubNodes copies the index into the connections of the nodes along the
        // path.
        path.GlobalPathIndex = Number(scope, path);
        var connections = entities.Buffer<PathConnectionElement>(lane);
        var connection = connections[localIndex];
        connection.GlobalPathIndex = path.GlobalPathIndex;
        connection.CustomLightEntity = entities.GetEntity(connection.CustomLightEntity);
        connection.ConnectedNodeEntity = FindLane(connection.ConnectedNodeEntity, path, isRight);
        // Without a target, the nodes along the path stay unlinked and both hashes keep the -1
        // from BakedPaths.
        if (connection.ConnectedNodeEntity != Entity.Null)
        {
            connection.ConnectedSubNodeEntity = AddSubNodes(scope, path, lane, connection.ConnectedNodeEntity);
            if (connection.ConnectedSubNodeEntity != Entity.Null)
                connection.ConnectedSubHash = borders.HashOf(connection.ConnectedSubNodeEntity);
            if (borders.Link(lane, connection.ConnectedNodeEntity))
                connection.ConnectedHash = borders.HashOf(connection.ConnectedNodeEntity);
            borders.Link(lane, connection.ConnectedSubNodeEntity);
        }
        connections[localIndex] = connection;
    }

    /// <summary>Links the nodes along a path one after another, up to its last node. Returns the first of them, or none.</summary>
    Entity AddSubNodes(in TrafficNodeScopeBakingData scope, in PathTempSettingsData path, Entity lane, Entity target)
    {
        var next = Entity.Null;
        // Runs backwards because each node needs the one after it. With A, B and C, C leads to the
        // target, B to C and A to B, and A is returned. All three have the target as
        // ConnectedNodeEntity.
        for (var i = path.MaxSubNodeIndex - 1; i >= path.MinSubNodeIndex; i--)
        {
            var node = scope.SubNodes[i].Entity;
            // Comes before AddNode, which takes the section from the crossroad set here.
            borders.EnsureCrossroad(node, lane);
            AddNode(node);
            if (next == Entity.Null)
                next = target;
            entities.Buffer<PathConnectionElement>(node).Add(new PathConnectionElement
            {
                GlobalPathIndex = path.GlobalPathIndex,
                ConnectedHash = borders.HashOf(target),
                ConnectedSubHash = borders.HashOf(next),
                StartLocalNodeIndex = scope.SubNodes[i].LocalWaypointIndex,
                ConnectedNodeEntity = target,
                ConnectedSubNodeEntity = next,
            });
            borders.Link(node, target);
            // For the last node, this is the same pair as above; Mark finds the flags set and
            // doesn't count it twice.
            borders.Link(node, next);
            next = node;
        }
        return next;
    }

    /// <summary>The lane on which a path ends, at the node to which it leads. If there is no such lane, the node's own entity.</summary>
    Entity FindLane(Entity node, in PathTempSettingsData path, bool isRight)
    {
        if (!entities.TryRead(node, out TrafficNodeScopeBakingData scope))
            return Entity.Null;
        if (path.ConnectedLaneIndex == -1)
            return node;
        var isMerged = scope is { TempNode: true, HasMerge: true };
        if (isMerged)
            scope = entities.Read<TrafficNodeScopeBakingData>(scope.MergeScopeEntity);

        // From a right lane, an inversed path ends on the right lanes, and one that isn't inversed
        // on the left ones. From a left lane, it is the other way round.
        TrafficNodeTempData[] lanes;
        if (isMerged || scope.IsOneWay)
            lanes = scope.GetMainLaneEntities();
        else
            lanes = isRight == path.InversedConnection ? scope.RightLaneEntities : scope.LeftLaneEntities;
        if (path.ConnectedLaneIndex < lanes.Length)
            return lanes[path.ConnectedLaneIndex].Entity;
        if (isMerged)
            Log.Warning(
                $"TrafficNodeConversionSystem. TrafficNodeInstanceId {scope.TrafficNodeInstanceId} corrupted. The direction of the merged traffic nodes may be wrong.");
        return node;
    }

    int Number(in TrafficNodeScopeBakingData scope, in PathTempSettingsData path)
    {
        // The count before adding is the position that the path gets in the list.
        var index = system.PathConnectingMap.Count;
        system.PathConnectingMap.Add(new PathBlobDataTemp
        {
            InstanceId = path.InstanceId,
            ConnectedPathInstanceId = path.ConnectedPathInstanceId,
            ConnectedNodeInstanceId = path.ConnectedNodeInstanceId,
            Nodes = scope.WayPoints[path.MinPathWaypointIndex..path.MaxPathWaypointIndex],
            Path = path.Path with { ConnectedPathIndex = -1 }, // the joined path may not have an index yet
        });
        // The first path with an InstanceId keeps it in the map; a later one is reported, but
        // still has its own index in the list.
        if (path.InstanceId != ObjectUtils.None && !system.InstanceIdToGlobalIndexPathMap.TryAdd(path.InstanceId, index))
            BakingReport.Warn("TrafficNodeConversionSystem. InstanceIdToGlobalIndexPathMap duplicate. "
                + $"Added InstanceId:GlobalPathIndex '{path.InstanceId}:{system.InstanceIdToGlobalIndexPathMap[path.InstanceId]}'. "
                + $"Trying to add InstanceId:GlobalPathIndex '{path.InstanceId}:{index}'");
        return index;
    }
}
