using System.Runtime.InteropServices;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Makes vehicles that don't belong to the traffic visible to the city's cars, and the barriers at which cars wait for them. One entity
/// shows one vehicle on one lane, or one barrier. All of them are updated in every frame.
/// </summary>
sealed class LaneGuests
{
    readonly EntityManager entities;
    readonly List<Entity> all = [];

    public LaneGuests(EntityManager entities)
    {
        this.entities = entities;
        all.Add(Create());
        HideOthers();
    }

    /// <summary>
    /// The entity by which cars identify the player's vehicle, whichever of these entities they see. It exists even while it shows no
    /// vehicle itself.
    /// </summary>
    public Entity Player => all[0];

    /// <summary>Number of entities that have been used in this frame so far.</summary>
    public int Count { get; private set; }

    public ref CarHashData Last => ref entities.Write<TrafficGuestComponent>(all[Count - 1]).Seen;

    public void Show(in CarHashData seen)
    {
        if (Count == all.Count)
            all.Add(Create());
        entities.SetEnabled<TrafficGuestComponent>(all[Count++], true);
        Last = seen;
    }

    /// <summary>Called at the end of the frame. Hides the entities that weren't used in it.</summary>
    public void HideOthers()
    {
        foreach (var guest in CollectionsMarshal.AsSpan(all)[Count..])
        {
            if (!entities.Exists(guest))
                continue;
            entities.Write<TrafficGuestComponent>(guest) = default;
            entities.SetEnabled<TrafficGuestComponent>(guest, false);
        }
        Count = 0;
    }

    Entity Create() => entities.Create(ComponentType.Of<TrafficGuestComponent>());
}
