using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>What shows people as crowd skins, animated on the graphics card.</summary>
static class CrowdSkinSystems
{
    /// <summary>The systems that put these skins on, take them off and change their clips, as the rig wants it.</summary>
    public static void CreateLoaders(PedestrianPlan plan)
    {
        if (plan.People.pedestrianRigType == NpcRigType.HybridAndGPU)
        {
            plan.Create<UpdatePermamentGPUSkinSystem, SimulationGroup>();
            plan.Create<LoadInitialHybridGPUSkinSystem, EarlyEventGroup>();
            plan.Create<LoadInitialHybridGPUSkinSystem2, EarlyEventGroup>();
        }
        else if (plan.People.pedestrianRigType == NpcRigType.HybridOnRequestAndGPU)
        {
            plan.Create<UpdatePermamentGPUSkinSystem, SimulationGroup>();
            plan.Create<LoadInitialHybridGPUSkinSystem3, EarlyEventGroup>();
            plan.Create<UnloadOnRequestHybridGPUSkinSystem, MainThreadEventGroup>();
        }
        else if (plan.People.PedestrianSkinType == NpcSkinType.RigShowAlways)
        {
            plan.Create<LoadPermamentGPUSkinSystem, EarlyEventGroup>();
            plan.Create<UpdatePermamentGPUSkinSystem, SimulationGroup>();
        }
        else
        {
            plan.Create<UnloadGPUSkinSystem, LateEventGroup>();
            plan.Create<LoadGPUSkinSystem, EarlyEventGroup>();
            plan.Create<UpdateGPUSkinSystem, SimulationGroup>();
        }
        plan.World.GetOrCreate<CrowdTransitionProviderSystem>().Initialize();
    }

    /// <param name="clean">Leaves blends, sitting and talking out.</param>
    public static void Create(PedestrianPlan plan, CrowdSkinFactory skins, bool clean)
    {
        if (!clean)
        {
            plan.Create<GPUAnimatorCustomStateSystem, LateEventGroup>();
            plan.Create<CrowdAnimatorBlendSystem, SimulationSystemGroup>();
            plan.Create<CrowdAnimatorTransitionSystem, SimulationSystemGroup>();
        }
        if (plan.Settings.BenchSystemSupport) plan.Create<BenchWaitForExitGPUSkinSystem, LateEventGroup>();
        plan.Create<GPUAnimatorSystem, LateEventGroup>();
        if (plan.People.hasRagdoll) plan.Create<UnloadGPUSkinOnDeathSystem, MainThreadEventPlaybackGroup>();

        var provider = DefaultWorldUtils.CreateAndAddSystemManaged<CrowdSkinProviderSystem, InitializationSystemGroup>(plan.World);
        provider.Initialize(skins);
        provider.CreateBlobEntity();
        CreateAdditions(plan);
    }

    static void CreateAdditions(PedestrianPlan plan)
    {
        if (!DefaultWorldUtils.TryToGetConfig(out GPUAnimationSettingsReference animations, logException: true)) return;
        if (animations.Config.RuntimeAttachments) DefaultWorldUtils.CreateAndAddSystemManaged<GPUSceneObjectAttachmentSystem, InitGroup>(plan.World);
        if (!animations.Config.AnimationEvents) return;
        plan.Create<CrowdAnimationEventSystem, SimulationGroup>();
        plan.Create<AnimationEventCleanupSystem, SimulationGroup>();
    }
}
