/*
 * Turns the rig type, skin type and feature switches of a plan into a set of crowd skin systems.
 * PedestrianGlobalInitializer calls CreateLoaders first and Create later, with the scene object
 * systems in between, and only for rig types in its GPU range. Create also sets up the provider
 * that holds the skin factory, and ends with the optional attachments and animation events.
 */
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Creates the systems that draw pedestrians as crowd skins, which the graphics card animates.</summary>
static class CrowdSkinSystems
{
    /// <summary>Creates the systems that load, unload and update crowd skins for the chosen type of rig.</summary>
    public static void CreateLoaders(PedestrianPlan plan)
    {
        // The rig type is tested before the skin type, so a HybridAndGPU rig with RigShowAlways
        // takes this branch and not the third one.
        if (plan.People.pedestrianRigType == NpcRigType.HybridAndGPU)
        {
            plan.Create<UpdatePermamentGPUSkinSystem>();
            plan.Create<LoadInitialHybridGPUSkinSystem>();
            plan.Create<LoadInitialHybridGPUSkinSystem2>();
        }
        else if (plan.People.pedestrianRigType == NpcRigType.HybridOnRequestAndGPU)
        {
            plan.Create<UpdatePermamentGPUSkinSystem>();
            plan.Create<LoadInitialHybridGPUSkinSystem3>();
            plan.Create<UnloadOnRequestHybridGPUSkinSystem>();
        }
        else if (plan.People.PedestrianSkinType == NpcSkinType.RigShowAlways)
        {
            plan.Create<LoadPermamentGPUSkinSystem>();
            plan.Create<UpdatePermamentGPUSkinSystem>();
        }
        else
        {
            plan.Create<UnloadGPUSkinSystem>();
            plan.Create<LoadGPUSkinSystem>();
            plan.Create<UpdateGPUSkinSystem>();
        }
        // Needed after each of the branches above. GetOrCreate reuses the system if the world
        // already has it.
        plan.World.GetOrCreate<CrowdTransitionProviderSystem>().Initialize();
    }

    /// <param name="clean">Whether animation blending and custom animation states are left out.</param>
    public static void Create(PedestrianPlan plan, CrowdSkinFactory skins, bool clean)
    {
        if (!clean)
        {
            plan.Create<GPUAnimatorCustomStateSystem>();
            plan.Create<CrowdAnimatorBlendSystem>();
            plan.Create<CrowdAnimatorTransitionSystem>();
        }
        if (plan.Settings.BenchSystemSupport)
            plan.Create<BenchWaitForExitGPUSkinSystem>();
        plan.Create<GPUAnimatorSystem>();
        if (plan.People.hasRagdoll)
            plan.Create<UnloadGPUSkinOnDeathSystem>();

        // The provider gets its factory before it is asked for the blob entity, so keep these
        // calls in this order.
        var provider = plan.World.CreateAndAddSystemManaged<CrowdSkinProviderSystem>();
        provider.Initialize(skins);
        provider.CreateBlobEntity();
        CreateAdditions(plan);
    }

    static void CreateAdditions(PedestrianPlan plan)
    {
        // Without this config a world gets neither attachments nor animation events, and the
        // lookup is asked to log that.
        if (!plan.World.TryToGetConfig(out GPUAnimationSettingsReference animations, logException: true))
            return;
        if (animations.Config.RuntimeAttachments)
            plan.World.CreateAndAddSystemManaged<GPUSceneObjectAttachmentSystem>();
        if (!animations.Config.AnimationEvents)
            return;
        plan.Create<CrowdAnimationEventSystem>();
        plan.Create<AnimationEventCleanupSystem>();
    }
}
