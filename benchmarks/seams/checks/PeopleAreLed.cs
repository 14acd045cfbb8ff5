using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Somebody is taken over only as long as a game wants him, and whom the scene has placed stays until it lets him walk.</summary>
sealed class PeopleAreLed : TownCheck
{
    const float LongestTakeover = 30; // seconds
    const float Step = 0.1f; // metres between two looks

    readonly Dictionary<Entity, Vector3> placed = [];

    public override void Look(SeamsTown town, Faults faults)
    {
        foreach (var person in town.People)
            if (!town.Entities.Has<CustomRuntimeNpcTag>(person))
                LookAtTakeover(faults, person);
            else if (town.Entities.IsEnabled<CustomRuntimeNpcTag>(person) && !town.IsDown(person))
                LookAtPlaced(town, faults, person);
    }

    static void LookAtTakeover(Faults faults, Entity person)
    {
        if (PedestrianInteractUtils.IsTaken(person))
            faults.AddIfLasts(LongestTakeover, "somebody stays taken over", person);
    }

    void LookAtPlaced(SeamsTown town, Faults faults, Entity person)
    {
        var place = town.PlaceOf(person);
        if (Vector3.Distance(place, placed.GetValueOrDefault(person, place)) > Step)
            faults.AddIfLasts(1, "somebody walks whom the scene lets stand", person);
        placed[person] = place;
    }
}
