/*
 * Finishes lane changes of vehicles that follow a route. Once Join reports true for a vehicle, its
 * route index moves on by one node here, or, if that node is another lane change, stays put while
 * a switch request is enabled. TrafficFixedRouteSwitchTargetNodeSystem handles that request and
 * sets the index itself.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Puts a vehicle that follows a route onto the lane to which it has changed.</summary>
[CreatedOnRequest]
[RunsIn<EarlyJobGroup>]
public sealed class TrafficFixedRouteChangeLaneReachedSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query()
            .All<TrafficFixedRouteTag, TrafficChangingLaneEventTag, TrafficDestinationComponent, TrafficPathComponent>()
            .All<TrafficChangeLaneComponent, TrafficFixedRouteComponent, TrafficTargetDirectionComponent, SpeedComponent>()
            .Present<TrafficSwitchTargetNodeRequestTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate()
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var nodes = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        // ChangesAgain also moves the route index, so it must run only after Join has returned
        // true.
        foreach (var chunk in vehicles)
            foreach (var i in chunk)
                if (TrafficChangeLaneReachSystem.Join(Entities, chunk, i, graph, nodes)
                    && ChangesAgain(ref chunk.Write<TrafficFixedRouteComponent>()[i]))
                    chunk.SetEnabled<TrafficSwitchTargetNodeRequestTag>(i, true);
    }

    /// <summary>Moves on to the next route node, unless another lane change follows at once. Returns whether one follows.</summary>
    bool ChangesAgain(ref TrafficFixedRouteComponent route)
    {
        if (route.PathfindingStatus == PathfindingStatus.Waiting)
            return false;
        // The index is compared without wrapping round: at node 4 of 5 this check fails, and the
        // step below leads back to node 0.
        if (route.PathfindingStatus == PathfindingStatus.OnWay
            && Entities.TryRead(route.RouteEntity, out DynamicBuffer<FixedRouteNodeElement>? places) && places is not null
            && route.RouteNodeIndex + 1 < places.Length && places[route.RouteNodeIndex + 1].IsChangeLaneNode)
            return true;
        // An empty route would make the remainder divide by zero.
        if (route.RouteLength > 0)
            route.RouteNodeIndex = (route.RouteNodeIndex + 1) % route.RouteLength;
        return false;
    }
}
