namespace Streethaul.Sim.Sound;

// What entities say of their sounds goes to their sources here, on the main thread.

/// <summary>Starts delayed sounds.</summary>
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
        float now = (float)World.Time.ElapsedTime;
        foreach (var chunk in delayed)
        {
            var delays = chunk.Write<SoundDelayData>();
            var sources = chunk.Read<AudioSourceBehaviourRef>();
            foreach (int i in chunk)
            {
                if (delays[i].FinishTimestamp == 0)
                    delays[i].FinishTimestamp = delays[i].Duration + now;
                if (now < delays[i].FinishTimestamp)
                    continue;
                sources[i].Value!.Play();
                GetCommandBuffer().Remove<SoundDelayData>(chunk.Entities[i]);
            }
        }
    }
}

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
            var told = chunk.Write<SoundCacheVolume>();
            var sources = chunk.Read<AudioSourceBehaviourRef>();
            foreach (int i in chunk)
                Tell(sources[i].Value!, volumes[i], ref told[i]);
        }
    }

    static void Tell(AudioSourceBehaviour source, in SoundVolume wanted, ref SoundCacheVolume told)
    {
        if (wanted.Volume != told.PreviousVolume)
        {
            told.PreviousVolume = wanted.Volume;
            source.SetVolume(wanted.Volume);
        }
        if (wanted.Pitch == told.PreviousPitch)
            return;
        told.PreviousPitch = wanted.Pitch;
        source.SetPitch(wanted.Pitch);
    }
}

/// <summary>Starts and stops sounds.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class VantrelSoundEventPlaybackSystem : EntitySystem
{
    Query sounds = null!;

    protected override void OnCreate()
    {
        sounds = Entities.Query().All<SoundEventComponent, AudioSourceBehaviourRef>();
        RunsOnlyWith(sounds);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in sounds)
        {
            var events = chunk.Write<SoundEventComponent>();
            var sources = chunk.Read<AudioSourceBehaviourRef>();
            foreach (int i in chunk)
            {
                if (events[i].NewEvent == SoundEventType.Default)
                    continue;
                if (events[i].NewEvent == SoundEventType.Play)
                    sources[i].Value!.Replay();
                else if (events[i].NewEvent == SoundEventType.StopFadeout)
                    sources[i].Value!.StopFadeout();
                else
                    sources[i].Value!.Stop();
                events[i].NewEvent = SoundEventType.Default;
            }
        }
    }
}

/// <summary>Keeps sounds where their entities are.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class VantrelSoundSyncPositionSystem : EntitySystem
{
    Query sounds = null!;

    protected override void OnCreate()
    {
        sounds = Entities.Query().All<SoundComponent, LocalToWorld, TransformRef>().Absent<TrackSoundComponent>();
        RunsOnlyWith(sounds);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in sounds)
        {
            var sources = chunk.Read<TransformRef>();
            var poses = chunk.Read<LocalToWorld>();
            foreach (int i in chunk)
                if (sources[i].GetValue() is { } source)
                    source.Position = poses[i].Position;
        }
    }
}

/// <summary>Keeps sounds where the entities are that they follow. With these they end.</summary>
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
            foreach (int i in chunk)
                if (!Entities.TryRead(tracks[i].TargetEntity, out LocalToWorld target))
                    pooled[i] = true;
                else if (sources[i].GetValue() is { } source)
                    source.Position = target.Position;
        }
    }
}
