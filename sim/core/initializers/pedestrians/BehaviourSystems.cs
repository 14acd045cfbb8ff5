using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Talking, resting on benches and fleeing.</summary>
static class BehaviourSystems
{
    public static void CreateTalking(PedestrianPlan plan)
    {
        if (!plan.Settings.TalkingSupport) return;
        plan.Create<StopTalkStateSystem, MainThreadEventGroup>();
        plan.Create<DisableTalkStateSystem, MainThreadEventGroup>();
        plan.Create<SwitchTalkingKeySystem, MainThreadEventGroup>();
        plan.Create<EnableSpawnAreaSystem, EarlyEventGroup>();
        plan.Create<DisableSpawnAreaSystem, LateEventGroup>();
        plan.Create<PedestrianSpawnTalkAreaSystem, SpawnerGroup>();
    }

    public static void CreateFear(PedestrianPlan plan)
    {
        if (!plan.Settings.PedestrianTriggerSystemSupport) return;
        plan.Create<LifeTimeEntitySystem, DestroyGroup>();
        plan.Create<ActivateRunningScaryStateSystem, MainThreadEventGroup>();
        plan.Create<DisableScaryStateSystem, MainThreadEventGroup>();
    }

    public static void CreateBenches(PedestrianPlan plan)
    {
        if (!plan.Settings.BenchSystemSupport) return;
        plan.Create<ProcessEnteredSeatNodeSystem, StructuralSystemGroup>();
        plan.Create<ProcessEnteredEntrySeatPositionSystem, StructuralSystemGroup>();
        plan.Create<BenchStateSystem, StructuralInitGroup>();
        plan.Create<PedestrianMovementSittingSystem, PedestrianFixedSimulationGroup>();
        plan.Create<BenchWaitForExitNoSkinSystem, MainThreadEventGroup>();
        plan.Create<BenchCleanSystem, CleanupGroup>();
    }
}
