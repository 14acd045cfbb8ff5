namespace Streethaul.Sim.Pedestrians;

public interface IPedestrianSkinInfoProvider
{
    int SkinCount { get; }
}

/// <summary>Holds the records from which a scene gets its people.</summary>
public sealed class PedestrianSpawnerConfigHolder : SyncConfigBase, IConfigInject, IPedestrianSkinInfoProvider
{
    public PedestrianSpawnerConfig? pedestrianSpawnerConfig;
    public PedestrianSettingsConfig? pedestrianSettingsConfig;
    public PedestrianTemplateEntityData? pedestrianTemplateEntityData;

    /// <summary>Only one rig has its skins in its templates.</summary>
    public int SkinCount =>
        pedestrianSettingsConfig is { pedestrianRigType: NpcRigType.Morvath or NpcRigType.MorvathHybrid }
        && pedestrianTemplateEntityData?.pedestrianEntityTemplateData.GetValueOrDefault(PedestrianTemplateEntityData.Morvath)
            is { } templates
            ? templates.List.Count
            : 0;

    public void InjectConfig(object config) => pedestrianSpawnerConfig = config as PedestrianSpawnerConfig;
}
