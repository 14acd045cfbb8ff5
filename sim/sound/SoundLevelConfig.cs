namespace Streethaul.Sim.Sound;

/// <summary>Which sounds a scene has.</summary>
public sealed class SoundLevelConfig : AssetRecord
{
    public bool hasSounds = true;

    /// <summary>Whether the audio listener is at the player instead of the camera.</summary>
    public bool customAudioListener;
    public bool crowdSound = true;

    /// <summary>Whether the scene has its own sounds for cars. The usual ones are off then.</summary>
    public bool forceCustomTrafficSound;
    public bool randomHornsSound = true;

    public bool HasSounds => hasSounds;
    public bool CustomAudioListener => customAudioListener && hasSounds;
    public bool CrowdSound => crowdSound && hasSounds;
    public bool ForceCustomTrafficSound => forceCustomTrafficSound;
    public bool RandomHornsSound => randomHornsSound && hasSounds;
}

/// <summary>The part of <see cref="SoundLevelConfig"/> that systems need.</summary>
public sealed record SoundLevelConfigData
{
    public bool HasSounds { get; init; }
    public bool TrafficHasSounds { get; init; }
    public bool RandomHornsSound { get; init; }
}

public struct SoundLevelConfigReference
{
    public SoundLevelConfigData Config;
}

public sealed class SoundLevelConfigHolder : SyncConfigBase
{
    public SoundLevelConfig? soundLevelConfig;

    public SoundLevelConfig? SoundLevelConfig => soundLevelConfig;
    public bool HasSounds => soundLevelConfig is { HasSounds: true };
}

sealed class SoundLevelConfigHolderBaker : Baker<SoundLevelConfigHolder>
{
    protected override void Bake(SoundLevelConfigHolder authored) =>
        AddComponent(CreateAdditionalEntity(), new SoundLevelConfigReference
        {
            Config = authored.soundLevelConfig is not { } level ? new() : new()
            {
                HasSounds = level.HasSounds,
                TrafficHasSounds = level.HasSounds && !level.ForceCustomTrafficSound,
                RandomHornsSound = level.RandomHornsSound,
            },
        });
}
