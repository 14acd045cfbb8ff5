/*
 * Counts vehicles by the route they are linked to, and compares the number that each line keeps
 * itself with that count.
 */
using Streethaul.Entities;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>A line counts the buses, trams and trains that it has.</summary>
sealed class LinesAreRight : TownCheck
{
    public override void Look(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        var vehicles = entities.Query().All<TrafficFixedRouteLinkComponent>().ToArray()
            .CountBy(one => entities.Read<TrafficFixedRouteLinkComponent>(one).RouteEntity).ToDictionary();
        foreach (var line in entities.Query().All<TrafficPublicRouteCapacityComponent>().ToArray())
        {
            var counted = entities.Read<TrafficPublicRouteCapacityComponent>(line).CurrentVehicleCount;
            // A line without vehicles has no entry and gets 0, so it is right only if it counts 0
            // itself. With 3 counted and 2 there, it is a fault after a second.
            var there = vehicles.GetValueOrDefault(line);
            if (counted != there)
                faults.AddIfLasts(1, "a line miscounts its vehicles", line, () => $"{counted} counted, {there} there");
        }
    }
}
