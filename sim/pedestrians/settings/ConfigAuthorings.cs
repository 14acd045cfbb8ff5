namespace Streethaul.Sim.Pedestrians;

// Give a scene the configs of its people, and replace them while it runs. What can be set, and what it means, stands in the records.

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

/// <summary>Always gives as many durations as there are kinds of triggers.</summary>
public sealed class PedestrianTriggerConfigAuthoring : RecordConfigAuthoring<TriggerConfigReference, TriggerConfig>
{
    static int EnumCount => Enum.GetValues<TriggerAreaType>().Length;

    protected override TriggerConfig CreateConfigBlob()
    {
        var durations = new TriggerDataConfig[EnumCount];
        for (int i = 0; i < Math.Min(EnumCount, Config.TriggerDataConfigs.Count); i++)
            durations[i] = Config.TriggerDataConfigs[i];
        return Config with { TriggerDataConfigs = durations };
    }

    public override TriggerConfigReference CreateConfig(TriggerConfig blobRef) => new() { Config = blobRef };
}

/// <summary>The people's record says at which distance they have reached a node.</summary>
public sealed class PedestrianDestinationConfigAuthoring : RecordConfigAuthoring<DestinationConfigReference, DestinationConfig>
{
    public PedestrianSpawnerConfigHolder? pedestrianSpawnerConfigHolder;

    protected override DestinationConfig CreateConfigBlob()
    {
        float distance = pedestrianSpawnerConfigHolder?.pedestrianSettingsConfig?.achieveDistance ?? 1;
        return Config with { AchieveDistanceSQ = distance * distance };
    }

    public override DestinationConfigReference CreateConfig(DestinationConfig blobRef) => new() { Config = blobRef };
}

/// <summary>The people's record says whether they get up again.</summary>
public sealed class PedestrianRagdollConfigAuthoring : RecordConfigAuthoring<RagdollConfigReference, RagdollConfig>
{
    public PedestrianSpawnerConfigHolder? pedestrianSpawnerConfig;

    protected override RagdollConfig CreateConfigBlob() =>
        Config with { TemporalRagdoll = pedestrianSpawnerConfig?.pedestrianSettingsConfig?.AllowTemporalRagdoll ?? true };

    public override RagdollConfigReference CreateConfig(RagdollConfig blobRef) => new() { Config = blobRef };
}
