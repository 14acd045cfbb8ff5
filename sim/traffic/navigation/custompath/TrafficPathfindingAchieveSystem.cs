using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Traffic;

/// <summary>Stops vehicles at the end of the route on which they were sent.</summary>
[CreatedOnRequest]
[RunsIn<TrafficProcessNodeGroup>(OrderFirst = true)]
public sealed class TrafficPathfindingAchieveSystem : EntitySystem
{
    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query()
            .All<TrafficFixedRouteTag, LocalTransform, PathAgentComponent, TrafficFixedRouteComponent>()
            .All<TrafficStateComponent>()
            .Present<PathAgentUpdateState, TrafficIdleTag>();
        RunsOnlyWith(vehicles);
    }

    protected override void OnUpdate()
    {
        var reach = Entities.Singleton<TrafficDestinationConfigReference>().Config.MinDistanceToTargetRouteNode;
        foreach (var chunk in vehicles)
        {
            var reports = chunk.Enabled<PathAgentUpdateState>();
            foreach (var i in chunk)
            {
                ref var route = ref chunk.Write<TrafficFixedRouteComponent>()[i];
                ref var status = ref chunk.Write<PathAgentComponent>()[i].Status;
                if (route.CustomPointAgent && route.RouteNodeIndex == route.RouteLength - 2)
                {
                    if (!IsAtPoint(route, chunk.Read<LocalTransform>()[i], reach))
                        continue;
                    route.RouteNodeIndex = route.RouteLength - 1;
                }
                if (!route.FinishedPath || route.RouteLength == 0 || status == PathStatus.Complete)
                    continue;
                status = PathStatus.Complete;
                reports[i] = true;
                chunk.Write<TrafficStateComponent>()[i].AddIdleState(Entities, chunk.Entities[i], TrafficIdleState.PathComplete);
            }
        }
    }

    bool IsAtPoint(in TrafficFixedRouteComponent route, in LocalTransform vehicle, float reach)
    {
        var nodes = Entities.Buffer<FixedRouteNodeElement>(route.RouteEntity);
        var offset = nodes[nodes.Length - 1].Position - vehicle.Position;
        // A vehicle that was still changing lanes may have driven past the point.
        var hasPassed = route.RouteNodeIndex >= 1
            && nodes[route.RouteNodeIndex - 1].IsChangeLaneNode
            && Vector3.Dot(vehicle.Forward, offset) < 0;
        return hasPassed || offset.Length() < reach;
    }
}
