/*
 * Picks the scene object systems from the rig type, the skin type and the switch for custom
 * characters. Create covers plain scene object skins, CreateSwap the change to and from crowd
 * skins, and CreateShapes the hybrid shapes. PedestrianGlobalInitializer calls Create for every
 * skin type but NoSkin, and the other two only for rigs that need them. Each factory is handed to
 * its loading system right after that system is created.
 */
using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Creates the systems that show pedestrians as scene objects: always, only in view, or in turn with crowd skins.</summary>
static class HybridSkinSystems
{
    public static void Create(PedestrianPlan plan, PedestrianSkinFactory? skins)
    {
        var world = plan.World;
        var people = plan.People;
        var always = people.PedestrianSkinType == NpcSkinType.RigShowAlways;
        if (people.pedestrianRigType == NpcRigType.HybridLegacy && !always)
            plan.Create<UnloadHybridSkinSystem>();
        // Custom characters need the animators even without hybrid skins. The else keeps
        // CreateAnimators from running twice when both switches are on, since plan.Create does not
        // ask for duplicates to be ignored.
        if (people.HybridSkin)
        {
            CreateAnimators(plan);
            // The skins factory may be null only if HybridSkin is off, because the ! checks
            // nothing at run time.
            if (always)
                world.CreateAndAddSystemManaged<LoadAlwaysHybridSkinSystem>().Initialize(skins!);
            else
                world.CreateAndAddSystemManaged<LoadHybridSkinSystem>().Initialize(skins!);
        }
        else if (plan.Settings.RuntimeCustomNpc)
            CreateAnimators(plan);
        if (plan.Settings.RuntimeCustomNpc)
            NodeHashMapSystem.Register();
    }

    static void CreateAnimators(PedestrianPlan plan)
    {
        plan.Create<LegacyAnimatorSystem>();
        plan.Create<LegacyAnimatorCustomStateSystem>();
        plan.Create<LegacyAnimatorCustomExitStateSystem>();
        if (plan.People.hasRagdoll)
            plan.Create<UnloadHybridSkinOnDeathSystem>();
        if (plan.Settings.BenchSystemSupport)
            plan.Create<BenchWaitForExitLegacySkinSystem>();
    }

    /// <summary>Creates the systems that switch pedestrians between crowd skins and scene objects.</summary>
    public static void CreateSwap(PedestrianPlan plan, PedestrianSkinFactory skins)
    {
        plan.World.CreateAndAddSystemManaged<LoadHybridGPUSkinSystem>().Initialize(skins);
        plan.Create<UnloadHybridGPUSkinSystem>();
    }

    public static void CreateShapes(PedestrianPlan plan, HybridShapeFactory? shapes)
    {
        // Without a factory no shape system is created, not even the one for deaths, and the error
        // tells which field to assign.
        if (!shapes.Exists())
        {
            Log.Error("PedestrianGlobalInitializer. <b>HybridShapeFactory</b> not assigned in <b>TrafficSimulationInstaller</b>");
            return;
        }
        shapes.Populate();
        // Shapes that are always shown get no unload system.
        if (plan.People.PedestrianSkinType == NpcSkinType.RigShowAlways)
            plan.World.CreateAndAddSystemManaged<LoadAlwaysHybridShapeSystem>().Initialize(shapes);
        else
        {
            plan.World.CreateAndAddSystemManaged<LoadHybridShapeSystem>().Initialize(shapes);
            plan.Create<UnloadHybridShapeSystem>();
        }
        if (plan.People.hasRagdoll)
            plan.Create<UnloadHybridShapeOnDeathSystem>();
    }
}
