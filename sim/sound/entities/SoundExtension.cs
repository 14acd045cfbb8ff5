/*
 * Makes sound entities from the templates that SoundEntityAuthoringBaker bakes. The overloads with
 * an EntityManager find the template by type and create the entity at once, while those with an
 * EntityCommandBuffer record the work and take a template that the caller has looked up, for
 * example with GetSoundQuery. The tracked and child variants build on CreateSoundEntity and add
 * the link to the other entity only if there is a sound.
 */
namespace Streethaul.Sim.Sound;

/// <summary>Creates sound entities. For a negative sound id, which means no sound, the result is Entity.Null.</summary>
public static class SoundExtension
{
    public static Query GetSoundQuery(EntityManager entities, SoundType soundType = SoundType.OneShot) =>
        entities.Query().Present<SoundComponent, EntityTemplate>().Valued(new SoundSharedType(soundType)).WithTemplates();

    public static Entity CreateSoundEntity(EntityManager entities, int soundId, SoundType soundType, float volume = 1)
    {
        if (soundId < 0)
            return Entity.Null;
        var sound = entities.Instantiate(GetSoundQuery(entities, soundType).Single());
        entities.Write<SoundComponent>(sound).Id = soundId;
        // Only the volume is written, so the pitch stays at the template's 1.
        entities.Write<SoundVolume>(sound).Volume = volume;
        return sound;
    }

    public static Entity CreateSoundEntity(EntityCommandBuffer commands, Entity template, int soundId, float volume = 1)
    {
        if (soundId < 0)
            return Entity.Null;
        var sound = commands.Instantiate(template);
        commands.Set(sound, new SoundComponent { Id = soundId });
        // Templates are baked with volume 1, so that value needs no command. Any other replaces
        // the whole component, so the pitch of 1 has to be given again.
        if (volume != 1)
            commands.Set(sound, new SoundVolume { Volume = volume, Pitch = 1 });
        return sound;
    }

    public static Entity CreateSoundEntity(EntityCommandBuffer commands, Entity template, int soundId, Vector3 position, float volume = 1)
    {
        var sound = CreateSoundEntity(commands, template, soundId, volume);
        // The template stands at the origin already, so a zero position needs no command.
        if (sound != Entity.Null && position != Vector3.Zero)
            commands.Set(sound, LocalTransform.At(position, Quaternion.Identity));
        return sound;
    }

    public static Entity CreateTrackedSoundEntity(EntityManager entities, int soundId, Entity parentEntity, float volume = 1)
    {
        var sound = CreateSoundEntity(entities, soundId, SoundType.Tracking, volume);
        if (sound != Entity.Null)
            entities.Write<TrackSoundComponent>(sound).TargetEntity = parentEntity;
        return sound;
    }

    public static Entity CreateTrackedSoundEntity(
        EntityCommandBuffer commands,
        Entity template,
        int soundId,
        Entity parentEntity,
        float volume = 1)
    {
        var sound = CreateSoundEntity(commands, template, soundId, volume);
        if (sound != Entity.Null)
            commands.Set(sound, new TrackSoundComponent { TargetEntity = parentEntity });
        return sound;
    }

    /// <summary>
    /// The Default template has no TrackSoundComponent, so VantrelSoundSyncPositionSystem places
    /// the source by the entity's own LocalToWorld.
    /// </summary>
    public static Entity CreateChildSoundEntity(EntityManager entities, int soundId, Entity parentEntity, float volume = 1)
    {
        var sound = CreateSoundEntity(entities, soundId, SoundType.Default, volume);
        if (sound != Entity.Null)
            entities.AssignChild(parentEntity, sound);
        return sound;
    }

    /// <summary>
    /// A template with a TrackSoundComponent wouldn't do here: no target is set, so
    /// VantrelSoundTrackTargetEntitySystem would remove the sound.
    /// </summary>
    public static Entity CreateChildSoundEntity(
        EntityCommandBuffer commands,
        Entity template,
        int soundId,
        Entity parentEntity,
        float volume = 1)
    {
        var sound = CreateSoundEntity(commands, template, soundId, volume);
        if (sound != Entity.Null)
            commands.AssignChild(parentEntity, sound);
        return sound;
    }

    /// <summary>Adds the components that an entity needs to get an audio source.</summary>
    internal static void AddBoundComponents(EntityManager entities, Entity sound, int soundId, SoundVolume volume)
    {
        entities.Add(sound, new SoundComponent { Id = soundId });
        entities.Add(sound, volume);
        // The cache starts at 0, so VantrelSoundEntityVolumeSystem passes on the first volume and
        // pitch unless they are 0.
        entities.Add<SoundCacheVolume>(sound);
        entities.Add<LocalToWorld>(sound);
        entities.Add(sound, LocalTransform.Identity);
        HybridEntityUtils.AddAuthoringComponents(entities, sound);
        // It starts disabled, which is how VantrelSoundInitSystem recognises a sound that still
        // needs a source.
        entities.AddDisabled<AudioSourceBehaviourRef>(sound);
    }
}
