using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>What shows people as scene objects, always or in turn with crowd skins.</summary>
static class HybridSkinSystems
{
    public static void Create(PedestrianPlan plan, PedestrianSkinFactory? skins)
    {
        var (world, people) = (plan.World, plan.People);
        bool always = people.PedestrianSkinType == NpcSkinType.RigShowAlways;
        if (people.pedestrianRigType == NpcRigType.HybridLegacy && !always) plan.Create<UnloadHybridSkinSystem, MainThreadEventGroup>();
        if (people.HybridSkin)
        {
            CreateAnimators(plan);
            if (always) DefaultWorldUtils.CreateAndAddSystemManaged<LoadAlwaysHybridSkinSystem, MainThreadEventGroup>(world).Initialize(skins!);
            else DefaultWorldUtils.CreateAndAddSystemManaged<LoadHybridSkinSystem, MainThreadEventGroup>(world).Initialize(skins!);
        }
        else if (plan.Settings.RuntimeCustomNpc) CreateAnimators(plan);
        if (plan.Settings.RuntimeCustomNpc) NodeHashMapSystem.Register();
    }

    static void CreateAnimators(PedestrianPlan plan)
    {
        plan.Create<LegacyAnimatorSystem, MainThreadInitGroup>();
        plan.Create<LegacyAnimatorCustomStateSystem, MainThreadInitGroup>();
        plan.Create<LegacyAnimatorCustomExitStateSystem, MainThreadInitGroup>();
        if (plan.People.hasRagdoll) plan.Create<UnloadHybridSkinOnDeathSystem, MainThreadEventPlaybackGroup>();
        if (plan.Settings.BenchSystemSupport) plan.Create<BenchWaitForExitLegacySkinSystem, MainThreadInitGroup>();
    }

    /// <summary>Changes people from crowd skins to scene objects and back.</summary>
    public static void CreateSwap(PedestrianPlan plan, PedestrianSkinFactory skins)
    {
        DefaultWorldUtils.CreateAndAddSystemManaged<LoadHybridGPUSkinSystem, MainThreadEventGroup>(plan.World).Initialize(skins);
        plan.Create<UnloadHybridGPUSkinSystem, MainThreadEventGroup>();
    }

    public static void CreateShapes(PedestrianPlan plan, HybridShapeFactory? shapes)
    {
        if (!shapes.Exists())
        {
            Log.Error("PedestrianGlobalInitializer. <b>HybridShapeFactory</b> not assigned in <b>TrafficSimulationInstaller</b>");
            return;
        }
        shapes.Populate();
        if (plan.People.PedestrianSkinType == NpcSkinType.RigShowAlways)
            DefaultWorldUtils.CreateAndAddSystemManaged<LoadAlwaysHybridShapeSystem, MainThreadEventGroup>(plan.World).Initialize(shapes);
        else
        {
            DefaultWorldUtils.CreateAndAddSystemManaged<LoadHybridShapeSystem, MainThreadEventGroup>(plan.World).Initialize(shapes);
            plan.Create<UnloadHybridShapeSystem, MainThreadEventGroup>();
        }
        if (plan.People.hasRagdoll) plan.Create<UnloadHybridShapeOnDeathSystem, MainThreadEventPlaybackGroup>();
    }
}
