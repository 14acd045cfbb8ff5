using Streethaul.Entities;
using Streethaul.Sim.Traffic;

namespace Streethaul.Tests.Sim;

/// <summary>Records which cars have parked, and which of them have left again.</summary>
sealed class ParkingWatch(EntityManager entities)
{
    readonly HashSet<Entity> parked = [], drivenAway = [];

    public int DroveAway => drivenAway.Count;

    public void Update(Entity car)
    {
        if (entities.Has<TrafficNodeLinkedComponent>(car))
            parked.Add(car);
        else if (parked.Contains(car))
            drivenAway.Add(car);
    }
}
