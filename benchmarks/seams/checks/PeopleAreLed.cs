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
            if (town.Entities.Has<PedestrianInteractUtils.PedestrianInteractTempInfo>(person) && !town.Entities.Has<CustomRuntimeNpcTag>(person))
                faults.AddIfLasts(LongestTakeover, "somebody stays taken over", person);
        foreach (var body in town.Host.FindAll<PedestrianInteractable>())
            if (body.Activated
                && body.Get<PedestrianEntityRef>() is { } link
                && !town.Entities.Has<PedestrianInteractUtils.PedestrianInteractTempInfo>(link.RelatedEntity))
                faults.AddIfLasts(1, "a body counts as taken over, but its person doesn't", link.RelatedEntity);
    }
}
