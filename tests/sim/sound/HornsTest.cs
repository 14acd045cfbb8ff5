/*
 * Simulates a jam of stuck cars beside an equal number of cars that are not held up, and watches
 * which of them honk. Horns are entities of their own that point to their car, so the test polls a
 * query for them after every update and collects their targets. The templates for sounds are baked
 * in a host and copied into the world before the first update. At the end the jam is dissolved by
 * changing the timestamps, and the horns have to disappear.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public sealed class HornsTest : IDisposable
{
    const int Cars = 40, HornId = 7;

    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly EntityWorld world = new(typeof(EntityWorld).Assembly, typeof(InitGroup).Assembly);

    public void Dispose()
    {
        world.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Drivers_in_a_jam_honk_now_and_then_until_it_dissolves()
    {
        AddTemplatesAndConfigs();
        Entity[] stuck = [.. Enumerable.Range(0, Cars).Select(_ => AddCar(heldUpSince: 0))];
        // The 600 updates of 0.1 reach a time of about 60, so a timestamp of 1000 stays in the
        // future and these cars never count as stuck.
        for (var i = 0; i < Cars; i++)
            AddCar(heldUpSince: 1000);
        var horns = world.Entities.Query().All<LoopSoundData, TrackSoundComponent>();
        var honked = new HashSet<Entity>();
        var most = 0;
        for (var step = 0; step < 600; step++)
        {
            world.Update(0.1f);
            var now = horns.ToArray();
            most = Math.Max(most, now.Length);
            foreach (var horn in now)
                honked.Add(world.Entities.Read<TrackSoundComponent>(horn).TargetEntity);
        }
        // The first argument is the superset: a horn of a car that is not stuck fails here.
        Assert.Subset(stuck.ToHashSet(), honked);
        // At least 20 of the 40 stuck cars honk at some time, but no more than 20 at once, so the
        // jam does not honk in chorus.
        Assert.InRange(honked.Count, Cars / 2, Cars);
        Assert.InRange(most, 1, Cars / 2);

        foreach (var car in stuck)
            world.Entities.Write<TrafficStuckInfoComponent>(car).SavedTimestamp = 1000;
        // These 12 updates last 1.2, longer than the longest horn of 0.8, so horns that had
        // already begun can run out too.
        for (var step = 0; step < 12; step++)
            world.Update(0.1f);
        Assert.Equal(0, horns.Count);
    }

    void AddTemplatesAndConfigs()
    {
        SceneObject authored = null!;
        host.Load("Street", scene => authored = scene.Create("EntitySubScene").Add<SoundEntityAuthoring>().Object);
        using var baking = new SceneBaking(typeof(SoundEntityAuthoring).Assembly);
        baking.Bake(authored);
        world.Entities.CopyFrom(baking.Finish());
        world.CreateAndAddSystemUnmanaged<TrafficHornSoundSystem>();
        world.CreateAndAddSystemUnmanaged<PoolHybridEntitySystem>();
        world.Entities.Add(world.Entities.Create(), new TrafficHornConfigReference
        { Config = new() { ChanceToStart = 0.25f, MinHornDuration = 0.3f, MaxHornDuration = 0.8f } });
        // Every slot gets an entry, and those other than the horn hold -1, so the horn is the only
        // sound with an id of its own.
        var sounds = Enum.GetValues<CarSoundType>().Select(slot => new BlobSoundData { SoundId = slot == CarSoundType.Horn ? HornId : -1 });
        world.Entities.Add(world.Entities.Create(), new CarSharedDataConfigReference
        { Config = new() { SoundConfigs = [new() { Sounds = [.. sounds] }], CarDatas = [default] } });
    }

    Entity AddCar(float heldUpSince)
    {
        var car = world.Entities.Create(
            ComponentType.Of<InViewOfCameraTag>(),
            ComponentType.Of<TrafficTag>(),
            ComponentType.Of<HasDriverTag>(),
            ComponentType.Of<CarHornComponent>(),
            ComponentType.Of<CarModelComponent>(),
            ComponentType.Of<LocalToWorld>());
        world.Entities.Add(car, new TrafficStuckInfoComponent { SavedTimestamp = heldUpSince });
        return car;
    }
}
