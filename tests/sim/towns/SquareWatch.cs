/*
 * Samples the entities of a running square and collects which of a fixed list of activities have
 * occurred. A test calls Update after each simulated second; most findings come from comparing the
 * current state with what the previous call remembered, such as who has vanished, who has got up
 * and which bus has fewer free seats. Missing and HasSeenAll tell how far the list is done.
 * TakenPlaces doesn't depend on Update but counts the reservations of benches and queues at the
 * moment it is read.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Tests.Sim;

/// <summary>Records once a second which activities the pedestrians of a square show.</summary>
sealed class SquareWatch(Host host)
{
    /// <summary>
    /// The names without spaces have to match members of PedestrianNodeType, because Update adds
    /// type.ToString() for people who vanish.
    /// </summary>
    static readonly string[] all = ["sits", "queues", "lets a car pass", "House", "CarParking", "TriggerAndDestroy", "goes by bus"];

    readonly EntityManager entities = host.EntityWorld!.Entities;
    readonly HashSet<string> seen = [];
    readonly Dictionary<Entity, float> resting = [];
    /// <summary>
    /// Free seats of each bus at the previous update.
    /// </summary>
    readonly Dictionary<Entity, int> seats = [];
    /// <summary>
    /// The kind of node that each person was heading for at the previous update. It is needed
    /// because a person's components can't be read once he is gone.
    /// </summary>
    Dictionary<Entity, PedestrianNodeType> headingFor = [];

    public List<float> Rests { get; } = [];
    /// <summary>
    /// Names in seen that aren't in the list, such as other kinds of nodes, make no difference
    /// here.
    /// </summary>
    public string Missing => string.Join(", ", all.Except(seen));
    public bool HasSeenAll => Missing == "";

    /// <summary>The number of reserved seats and places in queues.</summary>
    public int TakenPlaces =>
        entities.Query()
            .Present<DynamicBuffer<BenchSeatElement>>().ToArray()
            .Sum(bench => entities.Buffer<BenchSeatElement>(bench).AsSpan().ToArray().Count(s => s.Seat != Entity.Null))
        + entities.Query().Present<DynamicBuffer<WaitQueueElement>>().ToArray().Sum(stop => entities.Buffer<WaitQueueElement>(stop).Length)
        + entities.Query()
            .Present<NodeSeatSettingsComponent, NodeCapacityComponent>().ToArray()
            .Select(bench => entities.Read<NodeCapacityComponent>(bench))
            .Sum(c => c.MaxAvailableCount - c.CurrentCount);

    /// <summary>
    /// Has to be called once per simulated second, since Rest counts calls as seconds.
    /// </summary>
    public void Update()
    {
        Dictionary<Entity, PedestrianNodeType> next = [];
        foreach (var person in entities.Query().All<DestinationComponent, PedestrianMovementSettings>().ToArray())
        {
            if (entities.TryRead(entities.Read<DestinationComponent>(person).DestinationNode, out NodeSettingsComponent node))
                next[person] = node.NodeType;
            if (entities.Has<WaitQueueLinkedComponent>(person))
                seen.Add("queues");
            // Waiting at a crosswalk counts only if no light controls it; at a light, he may be
            // waiting for green rather than for a car.
            if (entities.IsEnabled<CrosswalkIdleTag>(person)
                && entities.IsEnabled<IdleTag>(person)
                && !entities.Has<LightHandlerComponent>(entities.Read<DestinationComponent>(person).DestinationLightEntity))
                seen.Add("lets a car pass");
            Rest(person);
        }
        // Somebody who was there a second ago and no longer exists is taken to have left by the
        // node he was heading for.
        foreach (var (person, type) in headingFor)
            if (!entities.Exists(person))
                seen.Add(type.ToString());
        // Replaced only after the comparison above, and as a whole, so that those who vanished are
        // forgotten.
        headingFor = next;
        foreach (var bus in entities.Query().All<TrafficPublicTag, CarCapacityComponent>().ToArray())
        {
            var free = entities.Read<CarCapacityComponent>(bus).AvailableCapacity;
            // With 12 free seats before and 11 now, somebody has got in. A bus seen for the first
            // time is compared with 0 and so adds nothing.
            if (free < seats.GetValueOrDefault(bus))
                seen.Add("goes by bus");
            seats[bus] = free;
        }
    }

    /// <summary>
    /// Adds 1 for each update in which the person sits. Somebody who sits at 15 updates and not at
    /// the next gives a rest of 15, and his counter is removed, so that another rest starts from
    /// zero.
    /// </summary>
    void Rest(Entity person)
    {
        var sits = entities.TryRead(person, out SeatSlotLinkedComponent seat) && seat.SitState == SitState.Sitting;
        if (sits)
            resting[person] = resting.GetValueOrDefault(person) + 1;
        else if (resting.Remove(person, out var seconds))
        {
            seen.Add("sits");
            Rests.Add(seconds);
        }
    }
}
