/*
 * Keeps playback, volume, pitch and position of audio sources in step with their entities.
 * VantrelSoundInitSystem binds a source and enables AudioSourceBehaviourRef; the systems for
 * delay, volume and events query that component, so they touch only sounds that have a source. The
 * two position systems work through TransformRef instead and share the sounds out by whether they
 * have a TrackSoundComponent. Each system runs only while its query has matches.
 */
namespace Streethaul.Sim.Sound;

// These systems pass the data of sound entities to their audio sources, on the main thread.

/// <summary>Starts sounds whose delay is over.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class VantrelSoundDelaySystem : BeginSimulationSystemBase
{
    Query delayed = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        delayed = Entities.Query().All<SoundDelayData, AudioSourceBehaviourRef>();
        RunsOnlyWith(delayed);
    }

    protected override void OnUpdate()
    {
        var now = (float)World.Time.ElapsedTime;
        foreach (var chunk in delayed)
        {
            var delays = chunk.Write<SoundDelayData>();
            var sources = chunk.Read<AudioSourceBehaviourRef>();
            foreach (var i in chunk)
            {
                // The delay counts from the first update in which the sound has a source, not from
                // the entity's creation. With a Duration of 2 at time 5, the sound starts in the
                // first update at 7 or later.
                if (delays[i].FinishTimestamp == 0)
                    delays[i].FinishTimestamp = delays[i].Duration + now;
                if (now < delays[i].FinishTimestamp)
                    continue;
                sources[i].Value!.Play();
                // The sound would start anew in each update if the component stayed. The removal
                // goes through the command buffer, because the loop is still going through the
                // chunk.
                GetCommandBuffer().Remove<SoundDelayData>(chunk.Entities[i]);
            }
        }
    }
}

/// <summary>
/// Compares the wanted values with those last passed on, so an unchanged volume or pitch causes no
/// call to the audio source.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class VantrelSoundEntityVolumeSystem : EntitySystem
{
    Query sounds = null!;

    protected override void OnCreate()
    {
        sounds = Entities.Query().All<SoundVolume, SoundCacheVolume, AudioSourceBehaviourRef>();
        RunsOnlyWith(sounds);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in sounds)
        {
            var volumes = chunk.Read<SoundVolume>();
            var current = chunk.Write<SoundCacheVolume>();
            var sources = chunk.Read<AudioSourceBehaviourRef>();
            foreach (var i in chunk)
                Apply(sources[i].Value!, volumes[i], ref current[i]);
        }
    }

    static void Apply(AudioSourceBehaviour source, in SoundVolume wanted, ref SoundCacheVolume current)
    {
        // An exact comparison is enough, as the cache holds a copy of the last wanted value and
        // not a computed one.
        if (wanted.Volume != current.PreviousVolume)
        {
            current.PreviousVolume = wanted.Volume;
            source.SetVolume(wanted.Volume);
        }
        if (wanted.Pitch == current.PreviousPitch)
            return;
        current.PreviousPitch = wanted.Pitch;
        source.SetPitch(wanted.Pitch);
    }
}

/// <summary>Starts and stops sounds on request.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class VantrelSoundEventPlaybackSystem : EntitySystem
{
    Query sounds = null!;

    protected override void OnCreate()
    {
        // An event for a sound without a source stays pending until it gets one, such as the Play
        // that SoundLoopSystem requests.
        sounds = Entities.Query().All<SoundEventComponent, AudioSourceBehaviourRef>();
        RunsOnlyWith(sounds);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in sounds)
        {
            var events = chunk.Write<SoundEventComponent>();
            var sources = chunk.Read<AudioSourceBehaviourRef>();
            foreach (var i in chunk)
            {
                if (events[i].NewEvent == SoundEventType.Default)
                    continue;
                if (events[i].NewEvent == SoundEventType.Play)
                    sources[i].Value!.Replay();
                else if (events[i].NewEvent == SoundEventType.StopFadeout)
                    sources[i].Value!.StopFadeout();
                else
                    sources[i].Value!.Stop();
                // Without this, the same event would be carried out again in the next update.
                events[i].NewEvent = SoundEventType.Default;
            }
        }
    }
}

/// <summary>Moves audio sources to the positions of their sound entities.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class VantrelSoundSyncPositionSystem : EntitySystem
{
    Query sounds = null!;

    protected override void OnCreate()
    {
        // Sounds with a target are left to VantrelSoundTrackTargetEntitySystem, otherwise both
        // systems would set the position.
        sounds = Entities.Query().All<SoundComponent, LocalToWorld, TransformRef>().Absent<TrackSoundComponent>();
        RunsOnlyWith(sounds);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in sounds)
        {
            var sources = chunk.Read<TransformRef>();
            var poses = chunk.Read<LocalToWorld>();
            foreach (var i in chunk)
                if (sources[i].GetValue() is { } source)
                    source.Position = poses[i].Position;
        }
    }
}

/// <summary>Moves audio sources to the entities that they follow. If such an entity is destroyed, its sound is removed.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
public sealed class VantrelSoundTrackTargetEntitySystem : EntitySystem
{
    Query sounds = null!;

    protected override void OnCreate()
    {
        sounds = Entities.Query().All<TransformRef, TrackSoundComponent>();
        RunsOnlyWith(sounds);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in sounds)
        {
            var sources = chunk.Read<TransformRef>();
            var tracks = chunk.Read<TrackSoundComponent>();
            var pooled = chunk.Enabled<PooledEventTag>();
            // A target whose LocalToWorld can't be read counts as gone, and its sound is marked
            // for the pool even if the source has no transform.
            foreach (var i in chunk)
                if (!Entities.TryRead(tracks[i].TargetEntity, out LocalToWorld target))
                    pooled[i] = true;
                else if (sources[i].GetValue() is { } source)
                    source.Position = target.Position;
        }
    }
}
