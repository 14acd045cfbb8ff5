using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>What shows people as crowd skins, animated on the graphics card.</summary>
static class CrowdSkinSystems
{
    /// <param name="clean">Leaves blends, sitting and talking out.</param>
    public static void Create(EntityWorld world, PedestrianSettingsConfig people, CrowdSkinFactory skins, bool clean)
    {
        if (people.PedestrianSkinType == NpcSkinType.RigShowAlways)
        {
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<LoadPermamentGPUSkinSystem, EarlyEventGroup>(world);
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<UpdatePermamentGPUSkinSystem, SimulationGroup>(world);
        }
        else
        {
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<UnloadGPUSkinSystem, LateEventGroup>(world);
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<LoadGPUSkinSystem, EarlyEventGroup>(world);
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<UpdateGPUSkinSystem, SimulationGroup>(world);
        }
        world.GetOrCreate<CrowdTransitionProviderSystem>().Initialize();
        if (!clean)
        {
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<GPUAnimatorCustomStateSystem, LateEventGroup>(world);
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<CrowdAnimatorBlendSystem, SimulationSystemGroup>(world);
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<CrowdAnimatorTransitionSystem, SimulationSystemGroup>(world);
        }
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<GPUAnimatorSystem, LateEventGroup>(world);
        if (people.hasRagdoll) DefaultWorldUtils.CreateAndAddSystemUnmanaged<UnloadGPUSkinOnDeathSystem, MainThreadEventPlaybackGroup>(world);

        var provider = DefaultWorldUtils.CreateAndAddSystemManaged<CrowdSkinProviderSystem, InitializationSystemGroup>(world);
        provider.Initialize(skins);
        provider.CreateBlobEntity();
        CreateAdditions(world);
        if (clean) return;
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<AnimatorCustomWaitForSkinSystem, MainThreadEventGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<AnimatorCustomUnloadSkinListenerSystem, MainThreadEventGroup>(world);
    }

    static void CreateAdditions(EntityWorld world)
    {
        if (!DefaultWorldUtils.TryToGetConfig(out GPUAnimationSettingsReference animations, logException: true)) return;
        if (animations.Config.RuntimeAttachments) DefaultWorldUtils.CreateAndAddSystemManaged<GPUSceneObjectAttachmentSystem, InitGroup>(world);
        if (!animations.Config.AnimationEvents) return;
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CrowdAnimationEventSystem, SimulationGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<AnimationEventCleanupSystem, SimulationGroup>(world);
    }
}
