/*
 * Wakes vehicles that idle with TrafficNoTargetTag. OnUpdate looks up the node at the end of each
 * vehicle's current path. If the vehicle isn't at that node yet, it is enough that the node is
 * loaded; if it is, RouteGoesOn or HasNextPath must find a way onward. Then the vehicle heads for
 * the node and loses its idle state.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Makes vehicles that stood at the end of their road drive on when the next road is loaded or open to them.</summary>
[RunsIn<TrafficProcessNodeGroup>(OrderLast = true)]
public sealed class TrafficWaitForResolveNodeSystem : BeginSimulationSystemBase
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        vehicles = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficNoTargetTag, TrafficTypeComponent>()
            .All<TrafficPathComponent, TrafficDestinationComponent, TrafficStateComponent, TrafficIdleTag>()
            .None<TrafficCustomTargetControlTag>();
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficNodeResolverSystem.RuntimePathDataRef>();
    }

    protected override void OnUpdate()
    {
        var nodes = Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>();
        foreach (var chunk in vehicles)
        {
            var paths = chunk.Read<TrafficPathComponent>();
            var destinations = chunk.Write<TrafficDestinationComponent>();
            var states = chunk.Write<TrafficStateComponent>();
            foreach (var i in chunk)
            {
                var node = nodes.TryToGetConnectedNode(paths[i].CurrentGlobalPathIndex);
                // Without its connections the node isn't loaded yet, so the vehicle waits and is
                // checked again in the next update.
                if (!Entities.TryRead<DynamicBuffer<PathConnectionElement>>(node, out var connections))
                    continue;
                // True if the vehicle already has this node as its current one, so that only the
                // way beyond it can be missing.
                var isThere = node == destinations[i].CurrentNode;
                var followsRoute = Entities.IsEnabled<TrafficFixedRouteTag>(chunk.Entities[i]);
                if (isThere
                    && !(followsRoute
                        ? RouteGoesOn(chunk.Entities[i])
                        : HasNextPath(connections, chunk.Read<TrafficTypeComponent>()[i])))
                    continue;
                // The destination is set before the idle state goes, so the vehicle doesn't start
                // without one.
                Course.HeadFor(Entities, chunk.Entities[i], node, ref destinations[i]);
                states[i].RemoveIdleState<TrafficNoTargetTag>(Entities, GetCommandBuffer(), chunk.Entities[i], TrafficIdleState.NoTarget);
            }
        }
    }

    /// <summary>
    /// A vehicle on a fixed route needs its own next road, not just any open one. If the route is
    /// finished or its component is missing, it stays where it is.
    /// </summary>
    bool RouteGoesOn(Entity vehicle) =>
        Entities.TryRead(vehicle, out TrafficFixedRouteComponent route)
        && !route.FinishedPath
        && !new RouteAhead(Entities, route).WaitsForRoads(Entities, Entities.Singleton<PathGraphSystem.Singleton>());

    /// <summary>Counts only paths that the vehicle may use. Otherwise it would stop and start in turns, and never count as stuck.</summary>
    bool HasNextPath(DynamicBuffer<PathConnectionElement> connections, TrafficTypeComponent type)
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        // One usable connection is enough. It needs a loaded node that isn't closed, and a path
        // open to this type. An empty buffer gives false, so the vehicle goes on waiting.
        foreach (ref var connection in connections)
            if (Entities.TryRead(connection.ConnectedNodeEntity, out TrafficNodeSettingsComponent node)
                && !node.IsClosed
                && graph.IsAvailable(connection.GlobalPathIndex, type))
                return true;
        return false;
    }
}
