/*
 * Compares each hull with the car it refers to, then looks in each train's wagon list for entities
 * that no longer exist. Faults go through AddIfLasts, so a mismatch of two seconds or less isn't
 * reported.
 */
using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Common;

/// <summary>A car and its hull must stay together, and a train must keep its wagons.</summary>
sealed class CarsHaveOneHull : TownCheck
{
    const float Apart = 6; // metres

    /// <summary>
    /// Cars already met in the current check; it must be emptied each time, or every car would seem
    /// to have two hulls.
    /// </summary>
    readonly HashSet<Entity> shown = [];

    public override void Check(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        shown.Clear();
        foreach (var hull in town.Host.FindAll<CarEntityAdapter>())
        {
            var car = hull.RelatedEntity;
            if (car == Entity.Null)
                continue;
            // The order matters: Add also records the car, and only its first hull is measured for
            // distance.
            if (!entities.Exists(car))
                faults.AddIfLasts(2, "a hull stays after its car was removed", car);
            else if (!shown.Add(car))
                faults.AddIfLasts(2, "a car has two hulls", car);
            else if (entities.TryRead(car, out LocalToWorld place) && Vector3.Distance(place.Position, hull.Transform.Position) > Apart)
                faults.AddIfLasts(2, "a car and its hull are in different places", car);
        }
        foreach (var train in entities.Query().Present<DynamicBuffer<TrafficWagonElement>>().ToArray())
            foreach (ref var wagon in entities.Buffer<TrafficWagonElement>(train))
                if (!entities.Exists(wagon.Entity))
                    faults.AddIfLasts(2, "a train lacks a wagon", train);
    }
}
