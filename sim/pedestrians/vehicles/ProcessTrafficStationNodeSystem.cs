/*
 * Receives pedestrians tagged as having reached a stop. OnUpdate only queues Receive, which later
 * sends each one on or lets Join enter him in the queue. Join counts the place, links pedestrian
 * and stop in both directions and starts his idle time. CleanQueueWaitSystem uses that link to
 * undo the entry.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Adds pedestrians who reach a stop to its queue, or lets them walk on if it is full.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class ProcessTrafficStationNodeSystem : BeginSimulationSystemBase
{
    Query people = null!;
    float now;

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Entities.Query().All<ProcessEnterTrafficStationNodeTag, DestinationComponent, NextStateComponent>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        // Kept in a field because Join needs it when the queued commands run.
        now = (float)World.Time.ElapsedTime;
        foreach (var chunk in people)
            foreach (var i in chunk)
                GetCommandBuffer().Run(chunk.Entities[i], Receive);
    }

    /// <summary>Runs for one pedestrian after another, so that no two take the same place in the queue.</summary>
    void Receive(EntityManager entities, Entity pedestrian)
    {
        // Removed before any return, so that every outcome ends the handling of this arrival.
        entities.Remove<ProcessEnterTrafficStationNodeTag>(pedestrian);
        var stop = entities.Read<DestinationComponent>(pedestrian).DestinationNode;
        if (!entities.Has<NodeCapacityComponent>(stop))
            return;
        // Checked when the command runs, so places taken by earlier pedestrians count.
        if (!entities.Read<NodeCapacityComponent>(stop).IsAvailable || !entities.Has<DynamicBuffer<WaitQueueElement>>(stop))
            entities.SetEnabled<ProcessEnterDefaultNodeTag>(pedestrian, true);
        else if (!entities.Read<NextStateComponent>(pedestrian).CanSwitchState(ActionState.Idle))
            Leader.LeaveNode(entities, pedestrian);
        else if (Leader.HandOver(entities, pedestrian, RestLeader.Instance))
            Join(entities, pedestrian, stop);
    }

    void Join(EntityManager entities, Entity pedestrian, Entity stop)
    {
        ref var capacity = ref entities.Write<NodeCapacityComponent>(stop);
        // A maximum below 1 is not counted. CleanQueueWaitSystem tests the same before Leave, and
        // both must agree or the count drifts.
        if (capacity.MaxAvailableCount >= 1)
            capacity = capacity.Enter();
        entities.Buffer<WaitQueueElement>(stop).Add(new WaitQueueElement { PedestrianEntity = pedestrian });
        entities.Add(pedestrian, new WaitQueueLinkedComponent { NodeEntity = stop });
        var waitingTime = entities.Read<NodeIdleComponent>(stop);
        // The timestamp is world time: at 100 seconds, with idle times from 10 to 20, it lies
        // between 110 and 120.
        entities.Add(pedestrian, new IdleTimeComponent
        {
            IsInitialized = true,
            DisableIdleTimestamp =
                now + VantrelMathematicsExtension.GetRandomValue(waitingTime.MinIdleTime, waitingTime.MaxIdleTime, now, pedestrian.Index),
        });
        entities.TryToSetNextState(pedestrian, ActionState.Idle, force: true);
        // CleanQueueWaitSystem lets a pedestrian led by RestLeader keep his place only while this
        // tag is on.
        entities.SetEnabled<IdleTag>(pedestrian, true);
    }
}
