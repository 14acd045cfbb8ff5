/*
 * Entry point that reads the settings and hands a PedestrianPlan to the classes that create
 * systems. Construct must run before Initialize or InitClient, since both read the fields it sets.
 * Initialize fills the server world, and InitClient fills the client world with what is needed to
 * show pedestrians. Skins are created by Initialize in singleplayer and by InitClient on a client.
 * Both methods do nothing in a city without pedestrians.
 */
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the pedestrian systems that the settings ask for. Each group of systems has its own class in this folder.</summary>
public sealed class PedestrianGlobalInitializer : InitializerBase
{
    /// <summary>Whether animation blending and custom animation states are left out.</summary>
    public bool forceCleanSimulation;

    GeneralSettingDataSimulation generalSettingData = null!;
    PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder = null!;
    PedestrianSkinFactory? pedestrianSkinFactory;
    PedestrianCrowdSkinFactory? pedestrianCrowdSkinFactory;
    PedestrianRagdollSpawner? pedestrianRagdollSpawner;
    HybridShapeFactory? hybridShapeFactory;
    TrafficSettings? trafficSettings;

    public void Construct(GeneralSettingDataSimulation generalSettingData, PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder,
        PedestrianSkinFactory? pedestrianSkinFactory = null, PedestrianCrowdSkinFactory? pedestrianBakedSkinFactory = null,
        PedestrianRagdollSpawner? pedestrianRagdollSpawner = null, HybridShapeFactory? hybridShapeFactory = null,
        TrafficSettings? trafficSettings = null)
    {
        this.generalSettingData = generalSettingData;
        this.pedestrianSpawnerConfigHolder = pedestrianSpawnerConfigHolder;
        this.pedestrianSkinFactory = pedestrianSkinFactory;
        // The parameter is named differently from the field, so callers with named arguments must
        // use pedestrianBakedSkinFactory.
        pedestrianCrowdSkinFactory = pedestrianBakedSkinFactory;
        this.pedestrianRagdollSpawner = pedestrianRagdollSpawner;
        this.hybridShapeFactory = hybridShapeFactory;
        this.trafficSettings = trafficSettings;
    }

    public override void Initialize()
    {
        if (!generalSettingData.HasPedestrian)
            return;
        var plan = Plan(NetworkStatus!.ServerWorld);
        WalkingSystems.Create(plan, NetworkStatus.Singleplayer);
        BoardingSystems.Create(plan);
        PedestrianAvoidanceSystems.Create(plan);
        // In a network game the server world gets no skins; InitClient creates them in the client
        // world.
        if (NetworkStatus.Singleplayer)
            CreateSkins(plan);
        BehaviourSystems.CreateTalking(plan);
        BehaviourSystems.CreateBenches(plan);
        if (plan.Settings.HealthSystemSupport && plan.People.hasRagdoll)
            CreateRagdolls(plan);
        BehaviourSystems.CreateFear(plan);
    }

    public override void InitClient()
    {
        if (!generalSettingData.HasPedestrian)
            return;
        var plan = Plan(NetworkStatus!.ClientWorld);
        CreateSkins(plan);
        // The server side tests for the same health and ragdoll settings, so change the two
        // conditions together. A missing spawner just means that no ragdolls are shown.
        if (plan.Settings.HealthSystemSupport
            && plan.People.hasRagdoll
            && plan.People.pedestrianRigType != NpcRigType.Morvath
            && pedestrianRagdollSpawner is not null)
            RagdollSystems.CreateForClient(plan, pedestrianRagdollSpawner);
    }

    void CreateRagdolls(PedestrianPlan plan)
    {
        if (plan.People.pedestrianRigType == NpcRigType.Morvath)
        {
            Log.Error("Morvath not installed");
            return;
        }
        // Only singleplayer shows ragdolls from this world. The last argument is the factory that
        // matches the rig, which RagdollSystems passes on for temporary ragdolls. Despawning below
        // is needed with or without a spawner.
        if (NetworkStatus!.Singleplayer && pedestrianRagdollSpawner is not null)
            RagdollSystems.Create(
                plan,
                pedestrianRagdollSpawner,
                plan.People.pedestrianRigType == NpcRigType.HybridShapeGPU ? hybridShapeFactory : pedestrianSkinFactory);
        plan.Create<PedestrianDespawnSystem>();
    }

    /// <summary>
    /// Builds a new plan for each world. The settings config must be assigned by now, while missing
    /// traffic settings are allowed: null == true is false, so cars then do not count as obstacles.
    /// </summary>
    PedestrianPlan Plan(EntityWorld world) => new(world, generalSettingData, pedestrianSpawnerConfigHolder.pedestrianSettingsConfig!)
    {
        CarsAreObstacles = trafficSettings?.TrafficSettingsConfig?.HasNavObstacle == true,
    };

    void CreateSkins(PedestrianPlan plan)
    {
        if (plan.People.PedestrianSkinType == NpcSkinType.NoSkin)
            return;
        var rig = plan.People.pedestrianRigType;
        // Relies on the order of NpcRigType: every member from PureGPU to HybridShapeGPU counts as
        // drawn by crowd skins. A new member placed between them would be included too.
        var isOnGPU = rig is >= NpcRigType.PureGPU and <= NpcRigType.HybridShapeGPU;
        if (isOnGPU)
            CrowdSkinSystems.CreateLoaders(plan);
        HybridSkinSystems.Create(plan, pedestrianSkinFactory);
        if (isOnGPU)
            CrowdSkinSystems.Create(plan, pedestrianCrowdSkinFactory!, forceCleanSimulation);
        // The ! checks nothing, so a rig with GPUHybridSkin needs a skin factory.
        if (plan.People.GPUHybridSkin)
            HybridSkinSystems.CreateSwap(plan, pedestrianSkinFactory!);
        if (rig is NpcRigType.HybridShapeGPU or NpcRigType.MorvathHybrid or NpcRigType.ZelkinHybrid)
            HybridSkinSystems.CreateShapes(plan, hybridShapeFactory);
        // This too depends on the order of NpcRigType: members after HybridOnRequestAndGPU,
        // HybridShapeGPU among them if it comes later, stop here. The two systems below serve
        // custom animation states, which a clean simulation leaves out.
        if (forceCleanSimulation || rig > NpcRigType.HybridOnRequestAndGPU)
            return;
        plan.Create<AnimatorCustomWaitForSkinSystem>();
        plan.Create<AnimatorCustomUnloadSkinListenerSystem>();
    }
}
