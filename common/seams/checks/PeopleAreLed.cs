using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>
/// People must be returned soon after the game took them over, and characters that are placed by hand must not walk while the scene keeps
/// them still.
/// </summary>
sealed class PeopleAreLed : TownCheck
{
    const float LongestTakeover = 30; // seconds
    const float MostMovement = 0.1f; // metres between two checks

    readonly Dictionary<Entity, Vector3> placed = [];

    public override void Check(SeamsTown town, Faults faults)
    {
        foreach (var person in town.People)
            if (!town.Entities.Has<CustomRuntimeNpcTag>(person))
                CheckTakeover(faults, person);
            else if (town.Entities.IsEnabled<CustomRuntimeNpcTag>(person) && !town.IsDown(person))
                CheckPlaced(town, faults, person);
    }

    static void CheckTakeover(Faults faults, Entity person)
    {
        if (PedestrianInteractUtils.IsTaken(person))
            faults.AddIfLasts(LongestTakeover, "a person stays taken over", person);
    }

    void CheckPlaced(SeamsTown town, Faults faults, Entity person)
    {
        var place = town.PlaceOf(person);
        if (Vector3.Distance(place, placed.GetValueOrDefault(person, place)) > MostMovement)
            faults.AddIfLasts(1, "a placed character walks although the scene has stopped it", person);
        placed[person] = place;
    }
}
