using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Connects the parts of a scene with traffic or pedestrians.</summary>
public sealed class TrafficSimulationInstaller : ManualReferenceInstaller
{
    public CityCoreInstaller coreInstaller = null!;
    public TrafficSettings trafficSettings = null!;

    /// <summary>Null in a city whose cars have no scene objects.</summary>
    public TrafficCarPoolGlobal? trafficCarPoolGlobal;
    public TrafficInitializer trafficInitializer = null!;

    /// <summary>Null in a city whose cars aren't obstacles on the navigation mesh.</summary>
    public NavMeshObstacleFactory? navMeshObstacleFactory;

    // These are null in a city without pedestrians. The factories and the spawner can also be null if the pedestrians' type of rig doesn't
    // need them.
    public PedestrianGlobalInitializer? pedestrianGlobalInitializer;
    public PedestrianSpawnerConfigHolder? pedestrianSpawnerConfigHolder;
    public PedestrianCrowdSkinFactory? pedestrianCrowdSkinFactory;
    public PedestrianSettingsConfigAuthoring? pedestrianSettingsConfigAuthoring;

    public PedestrianSkinFactory? pedestrianSkinFactory;
    public HybridShapeFactory? hybridShapeFactory;
    public PedestrianRagdollFactory? pedestrianRagdollFactory;
    public PedestrianRagdollSpawner? pedestrianRagdollSpawner;

    public override void Resolve()
    {
        trafficInitializer.Construct(coreInstaller.Settings, trafficSettings, trafficCarPoolGlobal, navMeshObstacleFactory);
        if (pedestrianGlobalInitializer is null)
            return;
        pedestrianGlobalInitializer.Construct(
            coreInstaller.Settings,
            pedestrianSpawnerConfigHolder!,
            pedestrianSkinFactory,
            pedestrianCrowdSkinFactory,
            pedestrianRagdollSpawner,
            hybridShapeFactory,
            trafficSettings);
        pedestrianSkinFactory?.Construct(pedestrianSpawnerConfigHolder!);
        pedestrianRagdollFactory?.Construct(pedestrianSpawnerConfigHolder!, RagdollTemplates);
        pedestrianSettingsConfigAuthoring?.Construct(Skins);
        pedestrianRagdollSpawner?.Construct(pedestrianRagdollFactory!);
    }

    NpcRigType RigType => pedestrianSpawnerConfigHolder!.pedestrianSettingsConfig!.pedestrianRigType;

    IPedestrianRagdollTemplateProvider RagdollTemplates => RigType switch
    {
        >= NpcRigType.PureGPU and <= NpcRigType.HybridShapeGPU => pedestrianCrowdSkinFactory!,
        >= NpcRigType.Morvath and <= NpcRigType.ZelkinHybrid => new DummyRagdollTemplateProvider(),
        _ => pedestrianSkinFactory!,
    };

    /// <summary>Knows how many different skins pedestrians have.</summary>
    IPedestrianSkinInfoProvider Skins => RigType switch
    {
        >= NpcRigType.PureGPU and <= NpcRigType.HybridShapeGPU => pedestrianCrowdSkinFactory!,
        >= NpcRigType.Morvath and <= NpcRigType.ZelkinHybrid => pedestrianSpawnerConfigHolder!,
        _ => pedestrianSkinFactory!,
    };
}
