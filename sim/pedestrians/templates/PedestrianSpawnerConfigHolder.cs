namespace Streethaul.Sim.Pedestrians;

public interface IPedestrianSkinInfoProvider
{
    int SkinCount { get; }
}

/// <summary>Holds the records with the pedestrian settings of a scene.</summary>
public sealed class PedestrianSpawnerConfigHolder : SyncConfigBase, IConfigInject, IPedestrianSkinInfoProvider
{
    public PedestrianSpawnerConfig? pedestrianSpawnerConfig;
    public PedestrianSettingsConfig? pedestrianSettingsConfig;
    public PedestrianTemplateEntityData? pedestrianTemplateEntityData;

    /// <summary>Number of skins, known here only for the rig that has one template for each skin; otherwise 0.</summary>
    public int SkinCount =>
        pedestrianSettingsConfig is { pedestrianRigType: NpcRigType.Morvath or NpcRigType.MorvathHybrid }
        && pedestrianTemplateEntityData?.pedestrianEntityTemplateData.GetValueOrDefault(PedestrianTemplateEntityData.Morvath)
            is { } templates
            ? templates.List.Count
            : 0;

    public void InjectConfig(object config) => pedestrianSpawnerConfig = config as PedestrianSpawnerConfig;
}
