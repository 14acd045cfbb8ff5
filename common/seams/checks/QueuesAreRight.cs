/*
 * Compares the queues stored at the stops with the links stored at the people. CheckStop collects
 * the people of each queue in a shared set, and Check then looks for linked people who aren't in
 * it. The set must therefore be complete before the second loop starts.
 */
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>The queue of a stop must contain all people who wait there, each once.</summary>
sealed class QueuesAreRight : TownCheck
{
    /// <summary>
    /// Holds the people of all queues in the current pass. Because the stops share it, a person in
    /// the queues of two stops is found as well as one who is twice in the same queue.
    /// </summary>
    readonly HashSet<Entity> waiting = [];

    public override void Check(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        waiting.Clear();
        foreach (var stop in entities.Query().Present<DynamicBuffer<WaitQueueElement>>().ToArray())
            CheckStop(entities, faults, stop);
        foreach (var person in entities.Query().Present<WaitQueueLinkedComponent>().ToArray())
            if (!waiting.Contains(person))
                faults.AddIfLasts(1, "a person waits for a bus without a place in the queue", person);
    }

    void CheckStop(EntityManager entities, Faults faults, Entity stop)
    {
        var queue = entities.Buffer<WaitQueueElement>(stop);
        foreach (ref var place in queue)
        {
            if (!waiting.Add(place.PedestrianEntity))
                faults.Add("a person is in a queue twice", place.PedestrianEntity);
            if (!entities.TryRead(place.PedestrianEntity, out WaitQueueLinkedComponent link) || link.NodeEntity != stop)
                faults.AddIfLasts(1, "a place in a queue is reserved by a person who doesn't wait there", place.PedestrianEntity);
        }
        // The capacity counts free places, so the difference is the number of people waiting: with
        // 5 places and 3 free, the queue must have 2 entries. Stops with a maximum of 0 aren't
        // compared.
        if (entities.TryRead(stop, out NodeCapacityComponent places)
            && places.MaxAvailableCount > 0
            && places.MaxAvailableCount - places.CurrentCount != queue.Length)
            faults.AddIfLasts(1, "a stop has a wrong count of its queue", stop, () => $"{places.CurrentCount} free, {queue.Length} there");
    }
}
