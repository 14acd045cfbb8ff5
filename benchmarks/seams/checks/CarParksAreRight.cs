/*
 * Goes through the traffic areas and compares the cars in the enter and exit queues of each with
 * the area that the car itself is linked to.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>The queue of a car park, and its list of cars inside, hold only cars that belong there.</summary>
sealed class CarParksAreRight : TownCheck
{
    public override void Look(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        foreach (var area in entities.Query().All<TrafficAreaComponent>().ToArray())
        {
            foreach (ref var turn in entities.Buffer<TrafficAreaEnterCarQueueElement>(area))
                LookAt(turn.TrafficEntity, area);
            foreach (ref var inside in entities.Buffer<TrafficAreaExitCarQueueElement>(area))
                LookAt(inside.TrafficEntity, area);
        }

        void LookAt(Entity car, Entity area)
        {
            // A car without a link is as wrong as one linked to another area. Either must last for
            // more than a second, so a mismatch of a moment is no fault.
            if (!entities.TryRead(car, out TrafficAreaLinked link) || link.AreaEntity != area)
                faults.AddIfLasts(1, "a car park counts a car that isn't there", car);
        }
    }
}
