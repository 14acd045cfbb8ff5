namespace Streethaul.Sim.Pedestrians;

/// <summary>Settings for pedestrians who are hit by a car.</summary>
public sealed record RagdollConfig
{
    /// <summary>Whether pedestrians can survive a hit; then they fall and get up again. If false, every hit is deadly.</summary>
    public bool TemporalRagdoll { get; init; } = true;

    /// <summary>Least number of seconds that a pedestrian stays on the ground.</summary>
    public float RecoveryDuration { get; init; } = 5;

    /// <summary>Metres. A pedestrian doesn't get up while a moving car is nearer than this.</summary>
    public float MaxDistanceToRecover { get; init; } = 1;

    /// <summary>Metres. A pedestrian who falls this deep dies.</summary>
    public float FallDistance { get; init; } = 2;

    public float ForceToDamageMultiplier { get; init; } = 0.5f;

    /// <summary>The type of the damage that cars do. Whoever survives it falls down.</summary>
    public int DamageTypeIndex { get; init; } = 5;
}

public struct RagdollConfigReference
{
    public RagdollConfig Config;
}

/// <summary>
/// How far and how long pedestrians are frightened when somebody is knocked down, and how frightened ones scream. Times are in seconds.
/// </summary>
public sealed record ScaryTriggerConfig
{
    /// <summary>Square metres.</summary>
    public float DeathTriggerSqDistance { get; init; } = 25;
    public float DeathTriggerDuration { get; init; } = 1;
    public bool HasScreamSound { get; init; } = true;

    /// <summary>Greatest number of pedestrians who scream at once.</summary>
    public int ScreamEntityLimit { get; init; } = 4;

    /// <summary>From 0 to 1.</summary>
    public float ChanceToScream { get; init; } = 0.2f;
    public float MinScreamDelay { get; init; }
    public float MaxScreamDelay { get; init; } = 1;

    /// <summary>-1 for no sound.</summary>
    public int ScreamSoundId { get; init; } = -1;
}

public struct ScaryTriggerConfigReference
{
    public ScaryTriggerConfig Config;
}

/// <summary>Settings for trigger areas: places that affect the pedestrians near them.</summary>
public sealed record TriggerConfig
{
    public int TriggerHashMapCapacity { get; init; } = 20;

    /// <summary>Metres.</summary>
    public float TriggerHashMapCellSize { get; init; } = 15;

    /// <summary>One entry for each <see cref="TriggerAreaType"/>.</summary>
    public IReadOnlyList<TriggerDataConfig> TriggerDataConfigs { get; init; } =
        new TriggerDataConfig[Enum.GetValues<TriggerAreaType>().Length];
}

public record struct TriggerDataConfig
{
    /// <summary>Seconds for which the effect lasts in a pedestrian who was in the area.</summary>
    public float ImpactTriggerDuration;
}

public struct TriggerConfigReference
{
    public TriggerConfig Config;
}

/// <summary>Sounds of pedestrians; -1 for no sound.</summary>
public sealed record SoundConfig
{
    public int DeathSoundId { get; init; } = -1;
    public int EnterTramSoundId { get; init; } = -1;
    public int ExitTramSoundId { get; init; } = -1;
}

public struct SoundConfigReference
{
    public SoundConfig Config;
}
