/*
 * Counts the vehicles that link to each line and reports a line whose own count differs for more
 * than a second.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>A line must know how many buses, trams or trains it has.</summary>
sealed class LinesAreRight : TownCheck
{
    public override void Check(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        var vehicles = entities.Query().All<TrafficFixedRouteLinkComponent>().ToArray()
            .CountBy(one => entities.Read<TrafficFixedRouteLinkComponent>(one).RouteEntity).ToDictionary();
        foreach (var line in entities.Query().All<TrafficPublicRouteCapacityComponent>().ToArray())
        {
            var counted = entities.Read<TrafficPublicRouteCapacityComponent>(line).CurrentVehicleCount;
            // A line without vehicles is missing from the dictionary and gets 0, so a stored count
            // of 2 is still reported, as "2 counted, 0 there".
            var there = vehicles.GetValueOrDefault(line);
            if (counted != there)
                faults.AddIfLasts(1, "a line has a wrong count of its vehicles", line, () => $"{counted} counted, {there} there");
        }
    }
}
