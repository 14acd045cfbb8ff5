/*
 * Completes the route places that TrafficPublicRouteBaker left with a path key of -1. Each place
 * is paired with the temporary data of the same index, which gives the path's instance ID and its
 * lane at the road node. From these come the global path number, the lane entity and, for some
 * places, the rotation.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>Links the nodes of routes with the road network once its lanes have been baked and numbered.</summary>
[RunsAfter<TrafficPathConversionSystem>]
public sealed class TrafficPublicRouteConversionSystem : BakingSystem
{
    Query routes = null!;

    protected override void OnCreate()
    {
        routes = Entities.Query().All<TrafficPublicRouteTempBakingData, DynamicBuffer<FixedRouteNodeElement>>();
        RunsOnlyWith(routes);
    }

    protected override void OnUpdate()
    {
        var pathNumbers = World.GetOrCreate<TrafficNodeConversionSystem>().InstanceIdToGlobalIndexPathMap;
        foreach (var chunk in routes)
            foreach (var i in chunk)
            {
                var nodes = chunk.Read<TrafficPublicRouteTempBakingData>()[i].RouteNodes;
                var places = chunk.Read<DynamicBuffer<FixedRouteNodeElement>>()[i];
                // The baker adds to both lists together, so equal indices belong together. A path
                // on which a lane change starts can have two entries with the same node data.
                for (var place = 0; place < places.Length; place++)
                    Complete(ref places[place], nodes[place], pathNumbers);
            }
    }

    void Complete(ref FixedRouteNodeElement place, in TrafficPublicRouteNodeTempData node, Dictionary<int, int> pathNumbers)
    {
        // Without the scope the place keeps its key of -1.
        if (!Entities.TryRead(node.TrafficNodeScopeEntity, out TrafficNodeScopeBakingData scope))
        {
            Log.Info(
                $"TrafficPublicRouteConversionSystem. Converted path PathInstanceId {node.PathInstanceId} entity {node.TrafficNodeScopeEntity.Index} doesn't have TrafficNodeScope component{TrafficObjectFinderMessage.GetMessage()}");
            return;
        }
        // A node with a merge uses its right lanes, whichever way the path leads.
        var isRight = node.RightPathDirection || scope.HasMerge;
        var lanes = isRight ? scope.RightLaneEntities : scope.LeftLaneEntities;
        // Set before the lane check, so a place whose lane is missing still gets its path number.
        place.PathKey = pathNumbers.GetValueOrDefault(node.PathInstanceId, -1);
        if (node.SourceLaneIndex >= lanes.Length)
        {
            var side = isRight ? "Right" : "Left";
            Log.Info(
                $"TrafficPublicRouteConversionSystem {side}LaneEntity not found. LaneCount {lanes.Length} LaneIndex {node.SourceLaneIndex} TrafficNode {ObjectUtils.InstanceIdText} {scope.TrafficNodeInstanceId}{TrafficObjectFinderMessage.GetMessage()}");
            return;
        }
        place.TrafficNodeEntity = lanes[node.SourceLaneIndex].Entity;
        // Only paths without a lane change take the lane entity's rotation; the others keep the
        // one baked from their waypoints.
        if (node.InitRotation)
            place.Rotation = Entities.Read<LocalTransform>(place.TrafficNodeEntity).Rotation;
    }
}
