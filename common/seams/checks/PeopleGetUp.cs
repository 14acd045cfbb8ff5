using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Common;

/// <summary>People who were knocked down must soon get up, frightened people must calm down, and the dead must be removed.</summary>
sealed class PeopleGetUp : TownCheck
{
    /// <summary>Seconds. People don't get up beside a car, which may first have to wait for its light.</summary>
    const float LongestDown = 90;

    const float LongestDead = 40, LongestFear = 60; // seconds

    public override void Check(SeamsTown town, Faults faults)
    {
        var entities = town.Entities;
        foreach (var person in town.People)
        {
            if (town.IsDead(person))
                faults.AddIfLasts(LongestDead, "a dead person isn't removed", person);
            else if (town.IsDown(person))
                faults.AddIfLasts(LongestDown, $"a person lies on the ground for {LongestDown} s", person);
            else if (entities.Read<StateComponent>(person).AdditiveStateFlags != 0)
                faults.AddIfLasts(LongestFear, $"a person runs from a scare for {LongestFear} s", person);
        }
        foreach (var body in town.Host.FindAll<PedestrianRagdoll>())
            if (body.Get<PoolableObjectInfo>() is { inPool: false } && !(entities.Exists(body.Entity) && town.IsDown(body.Entity)))
                faults.AddIfLasts(15, "a ragdoll stays without its person", body.Entity);
    }
}
