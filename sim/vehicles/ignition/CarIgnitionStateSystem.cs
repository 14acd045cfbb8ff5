/*
 * Moves cars whose engines are starting or stopping through a small state machine, which
 * CarIgnitionData keeps between updates. An update first refreshes the configs, the clock and the
 * sound helper in the fields, then takes a car's pending request and advances the car by at most
 * one step. A start passes through Default, IdleBeforeIgnite, Ignition and EngineStarted, while a
 * stop has only EngineStopping. The end of either disables CarEngineProcessTag, so the car leaves
 * the query until a new request enables the tag again.
 */
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim.Vehicles;

/// <summary>
/// Starts and stops engines, which takes some time and makes a sound. No other system writes <see cref="CarIgnitionData"/>.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class CarIgnitionStateSystem : BeginSimulationSystemBase
{
    Query cars = null!;
    CarIgnitionConfig ignition = null!;
    CarStopEngineConfig stop = null!;
    IgnitionSound sounds;
    bool hasSounds;
    float now;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Present also matches cars whose tag is disabled. A start needs this, as
        // CarEngineStartedTag is enabled only at its end.
        cars = Entities.Query()
            .All<CarEngineProcessTag, CarIgnitionData, CarIgnitionRequestData, CarModelComponent>()
            .All<CarSoundData>()
            .Present<CarCustomEnginePitchTag, CarEngineStartedTag>().Present<HasDriverTag>();
        RunsOnlyWith(cars);
        RunsOnlyWith<CarIgnitionConfigReference>();
        RunsOnlyWith<CarStopEngineConfigReference>();
        RunsOnlyWith<SoundLevelConfigReference>();
        RunsOnlyWith<CarSharedDataConfigReference>();
    }

    protected override void OnUpdate()
    {
        ignition = Entities.Singleton<CarIgnitionConfigReference>().Config;
        stop = Entities.Singleton<CarStopEngineConfigReference>().Config;
        hasSounds = Entities.Singleton<SoundLevelConfigReference>().Config.TrafficHasSounds;
        sounds = new IgnitionSound(Entities, ignition, stop, Entities.Singleton<CarSharedDataConfigReference>());
        now = (float)World.Time.ElapsedTime;
        foreach (var chunk in cars)
        {
            var engines = chunk.Write<CarIgnitionData>();
            var requests = chunk.Write<CarIgnitionRequestData>();
            foreach (var i in chunk)
            {
                // Taken before the step, so that a change of direction has effect in this same
                // update. Without a request, the car goes on in the direction that Stopping gives.
                if (requests[i].IgnitionRequest != IgnitionRequest.None)
                    Take(ref requests[i].IgnitionRequest, ref engines[i], chunk, i);
                if (engines[i].Stopping)
                    GoOnStopping(ref engines[i], chunk, i);
                else
                    GoOnStarting(ref engines[i], chunk, i);
            }
        }
    }

    /// <summary>
    /// A request without StopEngine counts as a start. If the engine is already on its way in the
    /// wanted direction, its step and EndTime stay, so repeated requests don't prolong it.
    /// </summary>
    static void Take(ref IgnitionRequest request, ref CarIgnitionData engine, Chunk chunk, int i)
    {
        var isStop = request.HasFlag(IgnitionRequest.StopEngine);
        if (engine.IgnitionState == IgnitionState.Default)
        {
            engine.Stopping = isStop;
            if (isStop)
                engine.RemoveDriver = request.HasFlag(IgnitionRequest.RemoveDriver);
        }
        else
        {
            // Only adds the flag: a second stop request without RemoveDriver doesn't cancel that
            // of the first.
            engine.RemoveDriver |= request.HasFlag(IgnitionRequest.RemoveDriver);
            if (engine.Stopping != isStop)
                Reverse(ref engine, chunk, i);
        }
        request = IgnitionRequest.None;
    }

    /// <summary>Stops an engine that is being started, or starts one that is being stopped.</summary>
    static void Reverse(ref CarIgnitionData engine, Chunk chunk, int i)
    {
        if (engine.Stopping)
            chunk.SetEnabled<CarEngineStartedTag>(i, false);
        engine.Stopping = !engine.Stopping;
        engine.IgnitionState = IgnitionState.Default;
        // GoOnStopping sets a new end time only if it finds 0 here. A value left from the start
        // would become the end of the stop.
        engine.EndTime = 0;
    }

    /// <summary>
    /// With the default settings, a start at 10 s idles until 12 s, when EndTime becomes 16 s.
    /// EngineStarted begins at about 14.8 s, with 1.2 s left, and keeps that EndTime, so the run-up
    /// is the tail of the ignition and adds no time.
    /// </summary>
    void GoOnStarting(ref CarIgnitionData engine, Chunk chunk, int i)
    {
        switch (engine.IgnitionState)
        {
            case IgnitionState.Default:
                engine.EndTime = now + ignition.IdleBeforeStart;
                engine.IgnitionState = IgnitionState.IdleBeforeIgnite;
                break;

            case IgnitionState.IdleBeforeIgnite when now >= engine.EndTime:
                engine.EndTime = now + ignition.IgnitionDuration;
                engine.IgnitionState = IgnitionState.Ignition;
                AskForSound(chunk, i, CarSoundType.Ignition);
                break;

            // Has to precede the next case, which would ask for the driving sound. Without a
            // run-up, EngineStarted just waits for EndTime.
            case IgnitionState.Ignition when ignition.StartedTimeDuration <= 0:
                engine.IgnitionState = IgnitionState.EngineStarted;
                break;

            case IgnitionState.Ignition when engine.EndTime - now <= ignition.StartedTimeDuration:
                engine.IgnitionState = IgnitionState.EngineStarted;
                AskForSound(chunk, i, CarSoundType.Driving);
                break;

            case IgnitionState.EngineStarted:
                if (hasSounds)
                    sounds.RunUp(chunk.Read<CarSoundData>()[i], chunk.Read<CarModelComponent>()[i].Value, engine.EndTime - now);
                if (now < engine.EndTime)
                    break;
                engine.IgnitionState = IgnitionState.Default;
                engine.EndTime = 0;
                chunk.SetEnabled<CarEngineProcessTag>(i, false);
                chunk.SetEnabled<CarEngineStartedTag>(i, true);
                chunk.SetEnabled<CarCustomEnginePitchTag>(i, false);
                break;
        }
    }

    void GoOnStopping(ref CarIgnitionData engine, Chunk chunk, int i)
    {
        ref readonly var sound = ref chunk.Read<CarSoundData>()[i];
        // Asked again in each update until the driving sound has an entity, since FadeOut changes
        // nothing without one.
        if (sound.CarSoundType != CarSoundType.Driving || sound.SoundEntity == Entity.Null)
            AskForSound(chunk, i, CarSoundType.Driving);
        if (engine.EndTime == 0)
        {
            engine.IgnitionState = IgnitionState.EngineStopping;
            // By default 1.5 s: pitch and volume fall during the first second, then the engine is
            // silent for 0.5 s.
            engine.EndTime = now + stop.StoppingDuration + stop.IdleAfterStopping;
        }
        if (hasSounds)
            sounds.FadeOut(sound, chunk.Read<CarModelComponent>()[i].Value, engine.EndTime - now);
        if (now < engine.EndTime)
            return;

        engine.Stopping = false;
        engine.IgnitionState = IgnitionState.Default;
        engine.EndTime = 0;
        chunk.SetEnabled<CarEngineProcessTag>(i, false);
        if (engine.RemoveDriver)
        {
            chunk.SetEnabled<CarEngineStartedTag>(i, false);
            chunk.SetEnabled<CarCustomEnginePitchTag>(i, false);
            chunk.SetEnabled<HasDriverTag>(i, false);
        }
        else
            // The trigger node where the car parks handles the car next.
            GetCommandBuffer().SetEnabled<TrafficEnteredTriggerNodeTag>(chunk.Entities[i], true);
    }

    /// <summary>
    /// Leaves a request only. The command buffer enables CarUpdateSound later, so CarSoundType is
    /// still the old one after this call.
    /// </summary>
    void AskForSound(Chunk chunk, int i, CarSoundType type)
    {
        if (!hasSounds)
            return;
        chunk.Write<CarSoundData>()[i].NewCarSoundType = type;
        GetCommandBuffer().SetEnabled<CarUpdateSound>(chunk.Entities[i], true);
    }
}
