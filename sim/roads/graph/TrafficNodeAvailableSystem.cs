/*
 * Merges two states of a node that change independently into one tag that queries can filter by.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Enables the tag of nodes that have a free place and that no car blocks.</summary>
[RunsIn<MainThreadEventGroup>(OrderLast = true)]
public sealed class TrafficNodeAvailableSystem : EntitySystem
{
    Query nodes = null!;

    protected override void OnCreate()
    {
        // Present also matches nodes whose tag is off. Otherwise they could never be enabled
        // again.
        nodes = Entities.Query().Present<TrafficNodeAvailableTag>().All<TrafficNodeAvailableComponent, TrafficNodeCapacityComponent>()
            .Changed<TrafficNodeAvailableComponent>().Changed<TrafficNodeCapacityComponent>();
        RunsOnlyWith(nodes);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in nodes)
        {
            var available = chunk.Read<TrafficNodeAvailableComponent>();
            var capacity = chunk.Read<TrafficNodeCapacityComponent>();
            var tags = chunk.Enabled<TrafficNodeAvailableTag>();
            // A capacity of -1 has slots and 0 has none, so a full node stays off even when no car
            // is near.
            foreach (var i in chunk)
                tags[i] = available[i].IsAvailable && capacity[i].HasSlots;
        }
    }
}
