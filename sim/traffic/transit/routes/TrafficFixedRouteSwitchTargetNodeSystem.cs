/*
 * Answers the switch requests of vehicles on routes. Each update refreshes the taken places,
 * builds one RouteSwitch from the current singletons and lets it choose lane, destination and
 * waypoint for each matching vehicle. Vehicles with TrafficNoTargetTag are left out.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Sends vehicles that follow a route from node to node, and requests the lane changes between them.</summary>
[CreatedOnRequest]
[RunsIn<TrafficProcessNodeGroup>(OrderLast = true)]
public sealed class TrafficFixedRouteSwitchTargetNodeSystem : BeginSimulationSystemBase
{
    Query vehicles = null!;
    TakenPlaces places = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        vehicles = Entities.Query()
            .All<TrafficFixedRouteTag, LocalTransform, TrafficSwitchTargetNodeRequestTag, TrafficDestinationComponent>()
            .All<TrafficFixedRouteComponent, TrafficPathComponent, TrafficTargetDirectionComponent, TrafficStateComponent>()
            .All<SpeedComponent>()
            .Present<TrafficEnteringTriggerNodeTag, TrafficIdleTag>()
            .None<TrafficNoTargetTag>();
        places = new TakenPlaces(Entities);
        RunsOnlyWith(vehicles);
        RunsOnlyWith<TrafficChangeLaneConfigReference>();
    }

    protected override void OnUpdate()
    {
        // RouteSwitch asks this object whether a node is taken for good, so it is updated before
        // any vehicle is switched.
        places.Update();
        var routes = new RouteSwitch(
            Entities,
            Entities.Singleton<PathGraphSystem.Singleton>(),
            Entities.Singleton<TrafficNodeResolverSystem.RuntimePathDataRef>(),
            places,
            GetCommandBuffer());
        foreach (var chunk in vehicles)
        {
            var requests = chunk.Enabled<TrafficSwitchTargetNodeRequestTag>();
            foreach (var i in chunk)
            {
                // Cleared before the switch, because Switch enables the request again when the
                // vehicle looks for another route; clearing it afterwards would lose that.
                requests[i] = false;
                routes.Switch(new RouteVehicle(chunk, i));
            }
        }
    }
}
