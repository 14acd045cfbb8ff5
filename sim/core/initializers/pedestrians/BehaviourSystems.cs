/*
 * Adds pedestrian systems through the plan, in three independent sets with one settings flag each.
 * A method whose flag is off returns before it creates anything, so it adds its set either whole
 * or not at all.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Creates the systems for talking, sitting on benches and fleeing.</summary>
static class BehaviourSystems
{
    public static void CreateTalking(PedestrianPlan plan)
    {
        if (!plan.Settings.TalkingSupport)
            return;
        plan.Create<StopTalkStateSystem>();
        plan.Create<DisableTalkStateSystem>();
        plan.Create<SwitchTalkingKeySystem>();
        plan.Create<EnableSpawnAreaSystem>();
        plan.Create<DisableSpawnAreaSystem>();
        plan.Create<PedestrianSpawnTalkAreaSystem>();
    }

    /// <summary>
    /// LifeTimeEntitySystem depends on this flag too, so code outside the fear behaviour that needs
    /// it can't count on this method to create it.
    /// </summary>
    public static void CreateFear(PedestrianPlan plan)
    {
        if (!plan.Settings.PedestrianTriggerSystemSupport)
            return;
        plan.Create<LifeTimeEntitySystem>();
        plan.Create<ActivateRunningScaryStateSystem>();
        plan.Create<DisableScaryStateSystem>();
    }

    public static void CreateBenches(PedestrianPlan plan)
    {
        if (!plan.Settings.BenchSystemSupport)
            return;
        plan.Create<ProcessEnteredSeatNodeSystem>();
        plan.Create<ProcessEnteredEntrySeatPositionSystem>();
        plan.Create<BenchStateSystem>();
        plan.Create<PedestrianMovementSittingSystem>();
        plan.Create<BenchWaitForExitNoSkinSystem>();
        plan.Create<BenchCleanSystem>();
    }
}
