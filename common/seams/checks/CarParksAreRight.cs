using Streethaul.Entities;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>The queue of a car park and its list of cars inside must only contain cars that are there.</summary>
sealed class CarParksAreRight : TownCheck
{
    public override void Check(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        foreach (var area in entities.Query().All<TrafficAreaComponent>().ToArray())
        {
            foreach (ref var turn in entities.Buffer<TrafficAreaEnterCarQueueElement>(area))
                Check(turn.TrafficEntity, area);
            foreach (ref var inside in entities.Buffer<TrafficAreaExitCarQueueElement>(area))
                Check(inside.TrafficEntity, area);
        }

        void Check(Entity car, Entity area)
        {
            if (!entities.TryRead(car, out TrafficAreaLinked link) || link.AreaEntity != area)
                faults.AddIfLasts(1, "a car park counts a missing car", car);
        }
    }
}
