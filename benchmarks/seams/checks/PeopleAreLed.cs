using Streethaul.Engine;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Somebody is taken over only as long as a game wants him.</summary>
sealed class PeopleAreLed : TownCheck
{
    const float LongestTakeover = 30; // seconds

    public override void Look(SeamsTown town, Faults faults)
    {
        foreach (var person in town.People)
            if (PedestrianInteractUtils.IsTaken(person) && !town.Entities.Has<CustomRuntimeNpcTag>(person))
                faults.AddIfLasts(LongestTakeover, "somebody stays taken over", person);
    }
}
