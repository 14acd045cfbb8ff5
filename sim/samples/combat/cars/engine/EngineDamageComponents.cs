namespace Streethaul.Sim.Samples;

/// <summary>How badly a car's engine smokes. Written where hits are shown.</summary>
public struct EngineDamageData
{
    /// <summary>Index of the damaged state; -1 for none.</summary>
    public int CurrentState;

    /// <summary>The smoke; null for none.</summary>
    public Entity RelatedEntity;

    /// <summary>Where the smoke rises, along the car's axes.</summary>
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

/// <summary>From how much lost health up to how much a state lasts; 0 is unharmed, 1 is dead.</summary>
public record struct EngineStateData(float MinHp, float MaxHp);

public sealed record EngineStateSettings
{
    public bool EngineDamageEnabled { get; init; }
    public EngineStateData[] Settings { get; init; } = [];
}

/// <summary>On one entity of the world, with a buffer of <see cref="EngineStateElement"/>.</summary>
public struct EngineStateSettingsHolder
{
    public EngineStateSettings SettingsReference;
}

/// <summary>What the engine shows in the state of the same index.</summary>
public struct EngineStateElement
{
    public Entity Template;
}
