namespace Streethaul.Sim.Sound;

/// <summary>Gives each new sound entity an audio source. An entity for a sound that plays once is destroyed at once.</summary>
[RunsIn<InitGroup>]
[RunsAfter<DestroyGroup>]
public sealed class VantrelSoundInitSystem : BeginInitSystemBase
{
    /// <summary>The entities of the audio sources that are in use. Somebody else may get a source as soon as it is switched off.</summary>
    readonly Dictionary<AudioSourceBehaviour, Entity> owners = [];

    /// <summary>Sources that are no longer used, but not in their pool yet, with their last entities.</summary>
    readonly List<(AudioSourceBehaviour Source, Entity Owner)> left = [];
    readonly List<Entity> unbound = [];
    Query silent = null!;
    BuiltInSoundService? soundService;

    public void Initialize(BuiltInSoundService soundService) => this.soundService = soundService;

    protected override void OnCreate()
    {
        base.OnCreate();
        silent = Entities.Query().All<SoundVolume, SoundComponent, LocalTransform>().None<AudioSourceBehaviourRef, PooledEventTag>();
    }

    protected override void OnUpdate()
    {
        if (!soundService.Exists())
            return;
        ReleaseLeftSources();

        // Activated scene objects may change entities, so the loop runs over a copy.
        silent.CopyTo(unbound);
        foreach (var sound in unbound)
            Bind(sound);
    }

    /// <summary>
    /// Returns the audio sources of destroyed entities to their pool, and those that were switched off. Entities with pool components have
    /// already done this themselves.
    /// </summary>
    void ReleaseLeftSources()
    {
        foreach (var (source, owner) in owners)
            if (!Entities.Exists(owner))
                Forget(source);
        foreach (var (source, owner) in left)
            if (Entities.Exists(owner))
            {
                // The service has taken the sound from the source, so the entity needs another one.
                HybridEntityUtils.ReturnToPool(GetCommandBuffer(), Entities, owner);
                Entities.SetEnabled<AudioSourceBehaviourRef>(owner, false);
            }
            else if (source.Exists())
                ObjectPoolHelper.ReturnToPool(source.Object);
        left.Clear();
    }

    void Forget(AudioSourceBehaviour source)
    {
        source.OnDisabled -= Forget;
        if (owners.Remove(source, out var owner) && source.Get<PoolableObjectInfo>() is { inPool: false })
            left.Add((source, owner));
    }

    void Bind(Entity sound)
    {
        var id = Entities.Read<SoundComponent>(sound).Id;
        var commands = GetCommandBuffer();
        if (Entities.Has<OneShot>(sound))
        {
            soundService!.PlayOneShot(id, Entities.Read<LocalTransform>(sound).Position, 1);
            commands.Destroy(sound);
            return;
        }
        if (!soundService!.builtInSoundFactory.IsSwitchedOn)
            return;
        var startsLater = Entities.Has<LoopSoundData>(sound) || Entities.Has<SoundDelayData>(sound);
        if (soundService.GetSound(id, !startsLater) is not { } source)
        {
            commands.Destroy(sound);
            return;
        }
        var volume = Entities.Read<SoundVolume>(sound);
        source.SetVolume(volume.Volume);
        source.SetPitch(volume.Pitch);
        source.Transform.Position = PlaceOf(sound);
        HybridEntityUtils.SetEntity(commands, source.Object, sound, enableTransform: true);
        commands.Set(sound, new AudioSourceBehaviourRef { Value = source });
        commands.SetEnabled<AudioSourceBehaviourRef>(sound, true);
        owners.Add(source, sound);
        source.OnDisabled += Forget;
    }

    /// <summary>
    /// The sound's first position. Without it, the sound would come from the place of the unused objects in the pool until later in the
    /// frame.
    /// </summary>
    Vector3 PlaceOf(Entity sound) =>
        Entities.TryRead(sound, out TrackSoundComponent track) && Entities.TryRead(track.TargetEntity, out LocalToWorld target)
            ? target.Position
            : Entities.Read<LocalTransform>(sound).Position;
}
