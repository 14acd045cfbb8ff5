/*
 * Handles pedestrians tagged as having reached a parking node. TakesCar follows the node's link to
 * the traffic node and requests a driver there. On success PooledEventTag is switched on;
 * otherwise the parking tag is removed and Leader.LeaveNode is queued.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Makes a pedestrian who reaches a parked car its driver. If the car has left, he walks back or on.</summary>
[CreatedOnRequest]
[RunsIn<TrafficProcessNodeGroup>(OrderLast = true)]
public sealed class ProcessEnterParkingNodeSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<ProcessEnterCarParkingNodeTag, DestinationComponent>().Off<PooledEventTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in people)
        {
            var destinations = chunk.Read<DestinationComponent>();
            var removed = chunk.Enabled<PooledEventTag>();
            foreach (var i in chunk)
            {
                if (TakesCar(destinations[i].DestinationNode))
                {
                    // Set directly in the chunk. The query wants this tag off, so the pedestrian
                    // is not matched again and cannot take a second car.
                    removed[i] = true;
                    continue;
                }
                GetCommandBuffer().Remove<ProcessEnterCarParkingNodeTag>(chunk.Entities[i]);
                GetCommandBuffer().Run(chunk.Entities[i], Leader.LeaveNode);
            }
        }
    }

    bool TakesCar(Entity node)
    {
        if (!Entities.TryRead(node, out NodeLinkedTrafficNodeComponent link)
            || !Entities.Has<TrafficNodeCapacityComponent>(link.LinkedEntity))
            return false;
        // Held by reference, so that changes made by the call below stay in the component.
        ref var place = ref Entities.Write<TrafficNodeCapacityComponent>(link.LinkedEntity);
        if (!place.UnlinkNodeAndReqDriver(GetCommandBuffer()))
            return false;
        // The car is already taken here, so a node that counts no places still means success.
        if (!Entities.Has<NodeCapacityComponent>(place.PedestrianNodeEntity))
            return true;
        ref var capacity = ref Entities.Write<NodeCapacityComponent>(place.PedestrianNodeEntity);
        // Enter returns the new value, which must be written back.
        capacity = capacity.Enter();
        return true;
    }
}
