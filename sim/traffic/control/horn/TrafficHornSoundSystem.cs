using Streethaul.Sim.Culling;
using Streethaul.Sim.Sound;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Makes drivers in view of the camera who have been held up for a while sound their horn now and then. A city without sound doesn't have
/// this system, so no driver honks there.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficHornSoundSystem : BeginSimulationSystemBase
{
    Query cars = null!, soundTemplate = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        soundTemplate = SoundExtension.GetSoundQuery(Entities, SoundType.TrackingAndLoop);
        cars = Entities.Query()
            .All<InViewOfCameraTag, TrafficTag, HasDriverTag>()
            .All<CarHornComponent, TrafficStuckInfoComponent, CarModelComponent>();
        RunsOnlyWith(cars);
        RunsOnlyWith<CarSharedDataConfigReference>();
        RunsOnlyWith<TrafficHornConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<TrafficHornConfigReference>().Config;
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in cars)
        {
            var horns = chunk.Write<CarHornComponent>();
            var stuck = chunk.Read<TrafficStuckInfoComponent>();
            var models = chunk.Read<CarModelComponent>();
            foreach (var i in chunk)
                if (now - stuck[i].SavedTimestamp >= config.IdleTimeToStart && now > horns[i].NextHornTime)
                    Decide(chunk.Entities[i], models[i].Value, ref horns[i], config, now);
        }
    }

    /// <summary>Decides by chance whether the driver honks. Whatever the result, the next decision comes after a random delay.</summary>
    void Decide(Entity car, int model, ref CarHornComponent horn, TrafficHornConfig config, float now)
    {
        var seed = VantrelMathematicsExtension.GetSeed(now, car.Index, 0);
        var random = new XorShift(seed);
        horn.NextHornTime = now + random.NextFloat(config.MinDelay, config.MaxDelay);
        if (random.NextFloat() >= config.ChanceToStart)
            return;
        var id = CarSharedConfigUtils.GetSoundID(Entities.Singleton<CarSharedDataConfigReference>().Config, model, CarSoundType.Horn);
        if (id < 0)
            return;
        var length = new XorShift(unchecked(seed + (uint)car.Index * 1337));
        var sound = SoundExtension.CreateTrackedSoundEntity(GetCommandBuffer(), soundTemplate.Single(), id, car);
        GetCommandBuffer().Set(sound, new LoopSoundData { Duration = length.NextFloat(config.MinHornDuration, config.MaxHornDuration) });
    }
}
