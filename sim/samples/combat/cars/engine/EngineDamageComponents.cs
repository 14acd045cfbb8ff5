namespace Streethaul.Sim.Samples;

/// <summary>How badly a car's engine smokes. <see cref="BulletHitReactionSystem"/> writes it.</summary>
public struct EngineDamageData
{
    /// <summary>Index of the damaged state; -1 for an undamaged engine.</summary>
    public int CurrentState;

    /// <summary>The entity that shows the smoke; Entity.Null without smoke.</summary>
    public Entity RelatedEntity;

    /// <summary>Where the smoke rises, in metres along the car's axes.</summary>
    public Vector3 SpawnOffset;

    public EngineDamageData(EngineDamageBakingData baked)
    {
        CurrentState = baked.CurrentState;
        RelatedEntity = baked.RelatedEntity;
        SpawnOffset = baked.SpawnOffset;
    }
}

[BakingOnly]
public struct EngineDamageBakingData
{
    public int CurrentState;
    public Entity RelatedEntity;
    public Vector3 SpawnOffset;
}

/// <summary>A state of damage. It applies from MinHp up to MaxHp, both shares of lost health: 0 is undamaged, 1 is destroyed.</summary>
public record struct EngineStateData(float MinHp, float MaxHp);

public sealed record EngineStateSettings
{
    public bool EngineDamageEnabled { get; init; }
    public EngineStateData[] Settings { get; init; } = [];
}

/// <summary>
/// Refers to the settings of damaged engines. One entity of the world has this component, together with a buffer of
/// <see cref="EngineStateElement"/>.
/// </summary>
public struct EngineStateSettingsHolder
{
    public EngineStateSettings SettingsReference;
}

/// <summary>The effect of an engine in the damaged state of the same index.</summary>
public struct EngineStateElement
{
    public Entity Template;
}
