/*
 * Derives the sound that a car should have from its current CarIgnitionData in each update, and
 * never changes that data. If another sound is playing, it requests the right one through
 * NewCarSoundType and CarUpdateSound. IgnitionSound then sets pitch and volume from the time left
 * until EndTime.
 */
using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Vehicles;

/// <summary>Plays the sounds of starting and stopping engines on a client, whose world only shows the server's city.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class ClientCarIgnitionSoundSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query()
            .All<CarEngineProcessTag, CarCustomEnginePitchTag, CarIgnitionData, CarModelComponent>()
            .All<CarSoundData>()
            .Present<CarUpdateSound>();
        RunsOnlyWith(cars);
        RunsOnlyWith<CarIgnitionConfigReference>();
        RunsOnlyWith<CarStopEngineConfigReference>();
        RunsOnlyWith<SoundLevelConfigReference>();
        RunsOnlyWith<CarSharedDataConfigReference>();
    }

    protected override void OnUpdate()
    {
        if (!Entities.Singleton<SoundLevelConfigReference>().Config.TrafficHasSounds)
            return;
        var sounds = new IgnitionSound(Entities, Entities.Singleton<CarIgnitionConfigReference>().Config,
            Entities.Singleton<CarStopEngineConfigReference>().Config, Entities.Singleton<CarSharedDataConfigReference>());
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in cars)
        {
            var engines = chunk.Read<CarIgnitionData>();
            var models = chunk.Read<CarModelComponent>();
            var playing = chunk.Write<CarSoundData>();
            var updates = chunk.Enabled<CarUpdateSound>();
            foreach (var i in chunk)
            {
                var wanted = Wanted(engines[i]);
                if (wanted is null)
                    continue;
                // Compares with the sound that is playing, not with the last request, so the
                // request is repeated until the change has happened.
                if (playing[i].CarSoundType != wanted || engines[i].Stopping && playing[i].SoundEntity == Entity.Null)
                {
                    playing[i].NewCarSoundType = wanted.Value;
                    updates[i] = true;
                }
                // Correct only as far as this world's clock agrees with the one by which EndTime
                // was set.
                var left = engines[i].EndTime - now;
                if (engines[i].Stopping)
                    sounds.FadeOut(playing[i], models[i].Value, left);
                else if (engines[i].IgnitionState == IgnitionState.EngineStarted)
                    sounds.RunUp(playing[i], models[i].Value, left);
            }
        }
    }

    /// <summary>
    /// Stopping decides first, whatever the state is, because the fade-out works on the driving
    /// sound. Null, as in the idle time before ignition, leaves the current sound alone.
    /// </summary>
    static CarSoundType? Wanted(in CarIgnitionData engine) => engine switch
    {
        { Stopping: true } or { IgnitionState: IgnitionState.EngineStarted } => CarSoundType.Driving,
        { IgnitionState: IgnitionState.Ignition } => CarSoundType.Ignition,
        _ => null,
    };
}
