/*
 * Wraps pedestrian config records in the reference structs that carry them as components. Each
 * class pairs one struct with one record, and its CreateConfig puts the record it is given into
 * the struct. The trigger, destination and ragdoll classes also override CreateConfigBlob to
 * derive part of the record first. They do so on a copy made by "with", so the authored Config
 * keeps its own values.
 */
namespace Streethaul.Sim.Pedestrians;

// These components add the pedestrian configs of a scene and can replace them while it runs. The config records explain each value.

public sealed class PedestrianAntistuckConfigAuthoring : RecordConfigAuthoring<AntistuckConfigReference, AntistuckConfig>
{
    public override AntistuckConfigReference CreateConfig(AntistuckConfig blobRef) => new() { Config = blobRef };
}

public sealed class PedestrianBenchConfigAuthoring : RecordConfigAuthoring<BenchConfigReference, BenchConfig>
{
    public override BenchConfigReference CreateConfig(BenchConfig blobRef) => new() { Config = blobRef };
}

public sealed class PedestrianCommonSoundConfigAuthoring : RecordConfigAuthoring<SoundConfigReference, SoundConfig>
{
    public override SoundConfigReference CreateConfig(SoundConfig blobRef) => new() { Config = blobRef };
}

public sealed class PedestrianCrosswalkConfigAuthoring : RecordConfigAuthoring<CrosswalkConfigReference, CrosswalkConfig>
{
    public override CrosswalkConfigReference CreateConfig(CrosswalkConfig blobRef) => new() { Config = blobRef };
}

public sealed class PedestrianObstacleLocalAvoidanceSettingsAuthoring
    : RecordConfigAuthoring<ObstacleAvoidanceSettingsReference, ObstacleAvoidanceSettingsData>
{
    public override ObstacleAvoidanceSettingsReference CreateConfig(ObstacleAvoidanceSettingsData blobRef) =>
        new() { SettingsReference = blobRef };
}

public sealed class PedestrianScaryTriggerConfigAuthoring : RecordConfigAuthoring<ScaryTriggerConfigReference, ScaryTriggerConfig>
{
    public override ScaryTriggerConfigReference CreateConfig(ScaryTriggerConfig blobRef) => new() { Config = blobRef };
}

/// <summary>Makes sure that <see cref="TriggerConfig.TriggerDataConfigs"/> has one entry for each <see cref="TriggerAreaType"/>.</summary>
public sealed class PedestrianTriggerConfigAuthoring : RecordConfigAuthoring<TriggerConfigReference, TriggerConfig>
{
    /// <summary>
    /// Counts the declared names, now 2, so a new area type lengthens the array below by itself.
    /// </summary>
    static int EnumCount => Enum.GetValues<TriggerAreaType>().Length;

    protected override TriggerConfig CreateConfigBlob()
    {
        // New entries start with a duration of 0, so a short list is padded and a long one is cut.
        // With 2 area types, a list holding only 3 s becomes 3 and 0, and the last entry of a list
        // of three is dropped.
        var durations = new TriggerDataConfig[EnumCount];
        for (var i = 0; i < Math.Min(EnumCount, Config.TriggerDataConfigs.Count); i++)
            durations[i] = Config.TriggerDataConfigs[i];
        return Config with { TriggerDataConfigs = durations };
    }

    public override TriggerConfigReference CreateConfig(TriggerConfig blobRef) => new() { Config = blobRef };
}

/// <summary>Takes the distance at which a node is reached from <see cref="PedestrianSettingsConfig"/>.</summary>
public sealed class PedestrianDestinationConfigAuthoring : RecordConfigAuthoring<DestinationConfigReference, DestinationConfig>
{
    public PedestrianSpawnerConfigHolder? pedestrianSpawnerConfigHolder;

    protected override DestinationConfig CreateConfigBlob()
    {
        // Without a holder or its settings the distance is 1 metre. The result is stored squared,
        // so that it can be compared with a squared length without a root: 1.5 m becomes 2.25.
        // Whatever AchieveDistanceSQ the authored Config has is replaced.
        var distance = pedestrianSpawnerConfigHolder?.pedestrianSettingsConfig?.achieveDistance ?? 1;
        return Config with { AchieveDistanceSQ = distance * distance };
    }

    public override DestinationConfigReference CreateConfig(DestinationConfig blobRef) => new() { Config = blobRef };
}

/// <summary>Takes from <see cref="PedestrianSettingsConfig"/> whether survivors get up again.</summary>
public sealed class PedestrianRagdollConfigAuthoring : RecordConfigAuthoring<RagdollConfigReference, RagdollConfig>
{
    public PedestrianSpawnerConfigHolder? pedestrianSpawnerConfig;

    /// <summary>
    /// Reads the AllowTemporalRagdoll property, not the field of nearly the same name. The property
    /// is also false if ragdolls are off, the skin is custom or the ragdoll type isn't Default.
    /// Without settings, survivors do get up.
    /// </summary>
    protected override RagdollConfig CreateConfigBlob() =>
        Config with { TemporalRagdoll = pedestrianSpawnerConfig?.pedestrianSettingsConfig?.AllowTemporalRagdoll ?? true };

    public override RagdollConfigReference CreateConfig(RagdollConfig blobRef) => new() { Config = blobRef };
}
