namespace Streethaul.Sim.Sound;

public enum SoundCullingType
{
    /// <summary>Cars are audible while they are in view.</summary>
    ByLayer = 0,

    /// <summary>Cars are audible near an entity with a <see cref="CullPointTag"/>.</summary>
    ByDistance = 1,
}

/// <summary>The sound settings that all cars share. A sound id of -1 means no sound.</summary>
public sealed record CarSoundCommonConfig
{
    public int CollisionSoundId { get; init; } = -1;
    public int NpcHitSoundId { get; init; } = -1;
    public SoundCullingType SoundCullingType { get; init; }

    /// <summary>In square metres.</summary>
    public float EnableDistanceSq { get; init; }
}

public struct CarSoundCommonConfigReference
{
    public CarSoundCommonConfig Config;
}

public sealed class CarCommonSoundConfigAuthoring : SyncConfigBase
{
    public SoundLevelConfigHolder? soundLevelConfigHolder;
    public SoundData? collisionSound;
    public SoundData? npcHitSound;
    public SoundCullingType soundCullingType = SoundCullingType.ByLayer;

    /// <summary>In metres.</summary>
    public float enableDistance = 15;

    public bool ByDistance => soundCullingType == SoundCullingType.ByDistance;
}

sealed class CarCommonSoundConfigAuthoringBaker : Baker<CarCommonSoundConfigAuthoring>
{
    protected override void Bake(CarCommonSoundConfigAuthoring authored) =>
        AddComponent(CreateAdditionalEntity(), new CarSoundCommonConfigReference
        {
            Config = authored.soundLevelConfigHolder is not { HasSounds: true } ? new() : new()
            {
                CollisionSoundId = authored.collisionSound?.Id ?? -1,
                NpcHitSoundId = authored.npcHitSound?.Id ?? -1,
                SoundCullingType = authored.soundCullingType,
                EnableDistanceSq = authored.enableDistance * authored.enableDistance,
            },
        });
}
