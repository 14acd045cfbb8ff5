using System.Numerics;
using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>
/// People and cars must be on the ground of the town, and not at the world's origin, where new ones wait for their place.
/// </summary>
sealed class AllAreInTown : TownCheck
{
    const float Lowest = -3, Highest = 15, NearOrigin = 5; // metres

    public override void Check(SeamsTown town, Faults faults)
    {
        foreach (var one in town.People)
            CheckPlace(town, faults, one, "a person");
        foreach (var car in town.Cars)
            CheckPlace(town, faults, car, "a car");
    }

    static void CheckPlace(SeamsTown town, Faults faults, Entity one, string name)
    {
        var place = town.PlaceOf(one);
        if (!float.IsFinite(place.X + place.Y + place.Z))
            faults.Add($"{name} has an invalid position", one);
        if (place.Y is < Lowest or > Highest)
            faults.AddIfLasts(3, $"{name} is below the ground or in the air", one);
        if (place.LengthSquared() < NearOrigin * NearOrigin)
            faults.AddIfLasts(1, $"{name} is at the world's origin", one);
    }
}
