namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets people who have come to a stop join its queue, or walk on if it is full.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class ProcessTrafficStationNodeSystem : BeginSimulationSystemBase
{
    Query people = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<ProcessEnterTrafficStationNodeTag, DestinationComponent, NextStateComponent>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        foreach (Chunk chunk in people)
            foreach (int i in chunk)
            {
                Entity pedestrian = chunk.Entities[i];
                ref DestinationComponent destination = ref chunk.Write<DestinationComponent>()[i];
                GetCommandBuffer().Remove<ProcessEnterTrafficStationNodeTag>(pedestrian);
                if (!Entities.Has<NodeCapacityComponent>(destination.DestinationNode))
                    continue;
                if (!Joins(pedestrian, ref destination, ref chunk.Write<NextStateComponent>()[i]))
                    GetCommandBuffer().SetEnabled<ProcessEnterDefaultNodeTag>(pedestrian, true);
            }
    }

    bool Joins(Entity pedestrian, ref DestinationComponent destination, ref NextStateComponent next)
    {
        Entity stop = destination.DestinationNode;
        ref NodeCapacityComponent capacity = ref Entities.Write<NodeCapacityComponent>(stop);
        if (!capacity.IsAvailable || !next.TryToSetNextState(ActionState.Idle, ref destination)
            || !Entities.TryRead(stop, out DynamicBuffer<WaitQueueElement>? queue) || queue is null)
            return false;
        if (capacity.MaxAvailableCount >= 1)
            capacity = capacity.Enter();
        queue.Add(new WaitQueueElement { PedestrianEntity = pedestrian });
        float now = (float)World.Time.ElapsedTime;
        var patience = Entities.Read<NodeIdleComponent>(stop);
        GetCommandBuffer().SetEnabled<IdleTag>(pedestrian, true);
        GetCommandBuffer().Add(pedestrian, new IdleTimeComponent
        {
            IsInitialized = true,
            DisableIdleTimestamp =
                now + VantrelMathematicsExtension.GetRandomValue(patience.MinIdleTime, patience.MaxIdleTime, now, pedestrian.Index),
        });
        GetCommandBuffer().Add(pedestrian, new WaitQueueLinkedComponent { NodeEntity = stop });
        return true;
    }
}
