using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Reserves a parking place or a stop for the car that has chosen it. If none is free,
/// the car still drives there, and tries again on arrival.
/// </summary>
[CreatedOnRequest]
[RunsIn<TrafficProcessNodeGroup>]
[RunsAfter<TrafficFindNextTrafficNodeSystem>]
public sealed class TrafficEnteringLinkedNodeEventSystem : BeginSimulationSystemBase
{
    Query cars = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        cars = Entities.Query()
            .All<TrafficTag, HasDriverTag, TrafficDestinationComponent, TrafficEnteringTriggerNodeTag>().All<TrafficStateComponent>()
            .None<TrafficNodeLinkedComponent, TrailerEntityTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<TrafficRoadConfigReference>();
    }

    protected override void OnUpdate()
    {
        var roads = Entities.Singleton<TrafficRoadConfigReference>();
        foreach (var chunk in cars)
        {
            var destinations = chunk.Read<TrafficDestinationComponent>();
            var states = chunk.Read<TrafficStateComponent>();
            var entering = chunk.Enabled<TrafficEnteringTriggerNodeTag>();
            foreach (var i in chunk)
            {
                entering[i] = false;
                // While a car is aligned with its parking place, its destination is already the node after it.
                var node = states[i].HasIdleState(TrafficIdleState.Parking)
                    ? destinations[i].CurrentNode
                    : destinations[i].DestinationNode;
                if (!Entities.TryRead(node, out TrafficNodeSettingsComponent settings))
                    continue;
                // A car that only drives past a stop would keep buses out of it until then.
                if (settings.TrafficNodeType != TrafficNodeType.TrafficPublicStop || chunk.Has<TrafficPublicIdleSettingsComponent>())
                    TrafficNodeCapacityUtils.TryToLinkNode(chunk.Entities[i], node, GetCommandBuffer(), Entities, roads);
            }
        }
    }
}
