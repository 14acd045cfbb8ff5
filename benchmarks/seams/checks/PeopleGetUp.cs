using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Bench;

/// <summary>Whoever was knocked down is on his feet again soon, and the dead are taken away.</summary>
sealed class PeopleGetUp : TownCheck
{
    /// <summary>Seconds. A car beside somebody keeps him on the ground, and may have to wait for its light first.</summary>
    const float LongestDown = 90;

    const float LongestDead = 40, LongestFear = 60; // seconds

    public override void Look(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        foreach (var person in town.People)
        {
            if (entities.Has<AliveTag>(person) && !entities.IsEnabled<AliveTag>(person))
                faults.AddIfLasts(LongestDead, "somebody dead is still there", person);
            else if (town.IsDown(person))
                faults.AddIfLasts(LongestDown, $"somebody lies for {LongestDown} s", person);
            else if (entities.Read<StateComponent>(person).AdditiveStateFlags != 0)
                faults.AddIfLasts(LongestFear, $"somebody flees for {LongestFear} s", person);
        }
        foreach (var body in town.Host.FindAll<PedestrianRagdoll>())
            if (body.Get<PoolableObjectInfo>() is { inPool: false } && !(entities.Exists(body.Entity) && town.IsDown(body.Entity)))
                faults.AddIfLasts(15, "a body lies about without anybody", body.Entity);
    }
}
