/*
 * Keeps the engine sound of running cars in step with their speed. A car without a driving sound
 * gets a request through CarUpdateSound, which CarUpdateSoundSystem serves. If the car has a
 * driving sound, its volume and pitch are computed by VolumeAt and written to the sound entity.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Sound;

/// <summary>Changes volume and pitch of a moving car's engine with its speed. The pitch rises within each gear.</summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>(OrderLast = true)]
public sealed class CarSoundSystem : EntitySystem
{
    /// <summary>From gear to gear, the lowest pitch rises. Over all gears it rises by nearly this share of the pitch range.</summary>
    const float RiseOverGears = 0.35f;

    Query cars = null!;

    protected override void OnCreate()
    {
        // Cars with a pending request are left out until it has been handled.
        cars = Entities.Query().All<CarEngineStartedTag, HasSoundTag, AliveTag>().All<CarModelComponent, SpeedComponent, CarSoundData>()
            .None<CarCustomEnginePitchTag>().Off<CarUpdateSound>();
        RunsOnlyWith(cars);
        RunsOnlyWith<CarSharedDataConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<CarSharedDataConfigReference>();
        foreach (var chunk in cars)
        {
            var models = chunk.Read<CarModelComponent>();
            var speeds = chunk.Read<SpeedComponent>();
            var sounds = chunk.Write<CarSoundData>();
            var updates = chunk.Enabled<CarUpdateSound>();
            foreach (var i in chunk)
            {
                if (sounds[i].CarSoundType != CarSoundType.Driving || sounds[i].SoundEntity == Entity.Null)
                {
                    sounds[i].NewCarSoundType = CarSoundType.Driving;
                    updates[i] = true;
                }
                // Another type of sound must not get the engine's volume and pitch, and the entity
                // may not have a SoundVolume to write to.
                if (sounds[i].CarSoundType != CarSoundType.Driving || !Entities.Has<SoundVolume>(sounds[i].SoundEntity))
                    continue;
                Entities.Write<SoundVolume>(sounds[i].SoundEntity) = VolumeAt(
                    speeds[i].ValueAbs,
                    CarSharedConfigUtils.GetEngineData(config, models[i].Value));
            }
        }
    }

    /// <param name="speed">In metres a second.</param>
    public static SoundVolume VolumeAt(float speed, in BlobEngineSoundData engine)
    {
        // With 5 gears of 10 m/s each, a speed of 25 is in gear 2, halfway through. A speed of 70
        // stays in the last gear, 4, where shareOfGear is capped at 1.
        var gear = Math.Max(Math.Min((int)(speed / engine.SpeedPerGear), engine.GearCount - 1), 0);
        // For pitches from 1 to 2 and an InvGearCount of 0.2, gear 2 starts at 1 + 0.35 * 0.4 =
        // 1.14. Halfway through it, the pitch is 1.57.
        var lowest = engine.MinPitch + (engine.MaxPitch - engine.MinPitch) * RiseOverGears * (gear * engine.InvGearCount);
        var shareOfGear = Math.Clamp((speed - gear * engine.SpeedPerGear) / engine.SpeedPerGear, 0, 1);
        // The lower bound prevents a division by zero if MaxVolumeSpeed is 0.
        var shareOfVolume = Math.Clamp(speed / Math.Max(engine.MaxVolumeSpeed, 0.001f), 0, 1);
        return new SoundVolume
        {
            Volume = float.Lerp(engine.MinVolume, 1, shareOfVolume),
            Pitch = float.Lerp(lowest, engine.MaxPitch, shareOfGear),
        };
    }
}
