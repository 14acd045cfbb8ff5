/*
 * Checks how the volume of the crowd follows the number of pedestrians near the player. The street
 * is first empty, then 20 people stand beside the truck, then the same people are moved away, and
 * the volume is read after a few seconds of updates each time. The world lives on between these
 * phases, so each one starts from the volume that the last one left.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Sound;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class MurmurTest : IDisposable
{
    readonly EntityWorld world = new(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);

    public void Dispose() => world.Dispose();

    [Fact]
    public void Pedestrians_beside_the_truck_are_soon_heard_and_an_empty_street_is_silent()
    {
        CitySoundsOfDrive.AddTo(world);
        world.Entities.Add(world.Entities.Create(), new NpcCommonConfigReference { Config = new() });
        world.CreateAndAddSystemUnmanaged<NpcHashMapSystem>();
        world.CreateAndAddSystemUnmanaged<CrowdSoundSystem>();
        var truck = new Vector3(503, 0, -212);
        world.Entities.Write<LocalTransform>(world.Entities.Create(ComponentType.Of<PlayerTag>(), ComponentType.Of<LocalTransform>())) =
            At(truck);
        Assert.Equal(0, MurmurAfter(2));

        Entity[] people = [.. Enumerable.Range(0, 20)
            .Select(_ => world.Entities.Create(ComponentType.Of<NpcTypeComponent>(), ComponentType.Of<LocalTransform>()))];
        // The people stand in a row 4 to the side of the truck, from 10 behind it to 9 ahead along
        // Z.
        for (var i = 0; i < people.Length; i++)
            world.Entities.Write<LocalTransform>(people[i]) = At(truck + new Vector3(4, 0, i - 10));
        Assert.InRange(MurmurAfter(2), 0.9f, 1);

        foreach (var person in people)
            world.Entities.Write<LocalTransform>(person) = At(truck + new Vector3(0, 0, 100));
        // The volume comes down from nearly 1, so a small remainder is allowed, whereas the street
        // that was empty from the start had to give exactly 0.
        Assert.InRange(MurmurAfter(3), 0, 0.01f);
    }

    static LocalTransform At(Vector3 place) => LocalTransform.At(place, Quaternion.Identity);

    float MurmurAfter(float seconds)
    {
        for (float time = 0; time < seconds; time += 0.02f)
            world.Update(0.02f);
        // Single throws unless exactly one entity has the crowd's volume.
        return world.Entities.Read<SoundVolume>(world.Entities.Query().All<CrowdSoundVolume>().Single()).Volume;
    }
}
