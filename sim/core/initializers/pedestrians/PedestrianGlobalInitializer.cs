using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Gives the city the people that its settings ask for. Each topic has a class of its own beside this one.</summary>
public sealed class PedestrianGlobalInitializer : InitializerBase
{
    /// <summary>People change their clips at once, and have no sequences of clips.</summary>
    public bool forceCleanSimulation;

    GeneralSettingDataSimulation generalSettingData = null!;
    PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder = null!;
    PedestrianCrowdSkinFactory? pedestrianCrowdSkinFactory;

    public void Construct(GeneralSettingDataSimulation generalSettingData, PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder,
        PedestrianCrowdSkinFactory? pedestrianBakedSkinFactory = null)
    {
        this.generalSettingData = generalSettingData;
        this.pedestrianSpawnerConfigHolder = pedestrianSpawnerConfigHolder;
        pedestrianCrowdSkinFactory = pedestrianBakedSkinFactory;
    }

    public override void Initialize()
    {
        if (!generalSettingData.HasPedestrian) return;
        var plan = Plan(NetworkStatus!.ServerWorld);
        WalkingSystems.Create(plan, NetworkStatus.Singleplayer);
        VehicleSystems.Create(plan);
        PedestrianAvoidanceSystems.Create(plan);
        if (NetworkStatus.Singleplayer) CreateSkins(plan);
        BehaviourSystems.Create(plan);
    }

    public override void InitClient()
    {
        if (generalSettingData.HasPedestrian) CreateSkins(Plan(NetworkStatus!.ClientWorld));
    }

    PedestrianPlan Plan(EntityWorld world) => new(world, generalSettingData, pedestrianSpawnerConfigHolder.pedestrianSettingsConfig!);

    void CreateSkins(PedestrianPlan plan)
    {
        if (plan.People is { HasRig: true, pedestrianRigType: NpcRigType.PureGPU })
            CrowdSkinSystems.Create(plan.World, plan.People, pedestrianCrowdSkinFactory!, forceCleanSimulation);
    }
}
