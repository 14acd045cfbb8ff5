using System.Runtime.InteropServices;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// What the city's cars see of vehicles that aren't theirs: an entity for each
/// lane on which there is one. All are shown anew in every frame.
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

    /// <summary>Stands for the player in all that they show, also while it shows nothing itself.</summary>
    public Entity Player => all[0];

    /// <summary>How many were shown in this frame.</summary>
    public int Count { get; private set; }

    public ref CarHashData Last => ref entities.Write<TrafficGuestComponent>(all[Count - 1]).Seen;

    public void Show(in CarHashData seen)
    {
        if (Count == all.Count)
            all.Add(Create());
        entities.SetEnabled<TrafficGuestComponent>(all[Count++], true);
        Last = seen;
    }

    /// <summary>Ends the frame.</summary>
    public void HideOthers()
    {
        foreach (Entity guest in CollectionsMarshal.AsSpan(all)[Count..])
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
