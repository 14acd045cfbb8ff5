using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Samples;

/// <summary>How cars look and sound when bullets hit them.</summary>
public sealed class CarHitReactConfigAuthoring : SyncConfigBase
{
    /// <summary>The material of a car while it wobbles. The car keeps its colour.</summary>
    public Material? hitReactionMaterial;

    /// <summary>How many cars of one model can wobble at the same time.</summary>
    public int poolSize = 3;

    /// <summary>How long a car wobbles after the last hit, in seconds.</summary>
    public float effectDuration = 0.2f;

    /// <summary>Wobbles per second.</summary>
    public float lerpSpeed = 10;
    public float maxLerp = 1;

    // By which share of its size a wobbling car is stretched at most.
    public float divHorizontalRate = 0.05f;
    public float divVerticalRate = 0.0125f;

    public SoundData? bulletHitSound;

    public Material? HitReactionMaterial { get => hitReactionMaterial; set => hitReactionMaterial = value; }
}

public sealed record CarHitReactionConfig
{
    public int PoolSize { get; init; }
    public float EffectDuration { get; init; }
    public float LerpSpeed { get; init; }
    public float MaxLerp { get; init; }
    public float DivHorizontalRate { get; init; }
    public float DivVerticalRate { get; init; }

    /// <summary>-1 for no sound.</summary>
    public int BulletHitSoundId { get; init; }
}

public struct CarHitReactionConfigReference
{
    public CarHitReactionConfig Config;
}

public struct HitReactionMaterialData
{
    public Material? Material;
}

sealed class CarHitReactAuthoringBaker : Baker<CarHitReactConfigAuthoring>
{
    protected override void Bake(CarHitReactConfigAuthoring authored)
    {
        var entity = CreateAdditionalEntity();
        AddComponent(entity, new CarHitReactionConfigReference
        {
            Config = new CarHitReactionConfig
            {
                PoolSize = authored.poolSize,
                EffectDuration = authored.effectDuration,
                LerpSpeed = authored.lerpSpeed,
                MaxLerp = authored.maxLerp,
                DivHorizontalRate = authored.divHorizontalRate,
                DivVerticalRate = authored.divVerticalRate,
                BulletHitSoundId = authored.bulletHitSound?.Id ?? -1,
            },
        });
        AddComponent(entity, new HitReactionMaterialData { Material = authored.hitReactionMaterial });
    }
}
