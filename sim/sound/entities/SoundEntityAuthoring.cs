/*
 * Builds, at bake time, one template entity per SoundType value, which SoundExtension later finds
 * by its SoundSharedType and instantiates.
 */
namespace Streethaul.Sim.Sound;

/// <summary>Bakes an entity template for each type of sound.</summary>
public sealed class SoundEntityAuthoring : SceneComponent;

sealed class SoundEntityAuthoringBaker : Baker<SoundEntityAuthoring>
{
    protected override void Bake(SoundEntityAuthoring authored)
    {
        foreach (var type in Enum.GetValues<SoundType>())
            AddTemplate(CreateAdditionalEntity(), type);
    }

    void AddTemplate(Entity template, SoundType type)
    {
        AddComponent<EntityTemplate>(template);
        AddComponent(template, new SoundSharedType(type));
        AddComponent<SoundEventComponent>(template);
        // Both values are 1 because SoundExtension relies on them: it sets no volume when the
        // wanted one is 1.
        SoundExtension.AddBoundComponents(Entities, template, soundId: 0, new SoundVolume { Volume = 1, Pitch = 1 });
        if (type == SoundType.OneShot)
            AddComponent<OneShot>(template);
        // This compares numbers: Default (0) and OneShot (1) end here, while a value from 2 up
        // gets a target and pool components.
        if (type < SoundType.Tracking)
            return;
        AddComponent<TrackSoundComponent>(template);
        PoolEntityUtils.AddPoolComponents(Entities, template, EntityWorldType.HybridEntity);
        if (type == SoundType.TrackingAndLoop)
            AddComponent<LoopSoundData>(template);
        if (type != SoundType.TrackingVehicle)
            return;
        AddComponent<CarInitSoundEntity>(template);
        AddComponent<CarInitSoundEntityTag>(template);
    }
}
