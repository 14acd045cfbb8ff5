using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Talking and fleeing.</summary>
static class BehaviourSystems
{
    public static void CreateTalking(PedestrianPlan plan)
    {
        if (!plan.Settings.TalkingSupport) return;
        plan.Create<StopTalkStateSystem, MainThreadEventGroup>();
        plan.Create<DisableTalkStateSystem, MainThreadEventGroup>();
        plan.Create<SwitchTalkingKeySystem, MainThreadEventGroup>();
    }

    public static void CreateFear(PedestrianPlan plan)
    {
        if (!plan.Settings.PedestrianTriggerSystemSupport) return;
        plan.Create<LifeTimeEntitySystem, DestroyGroup>();
        plan.Create<ActivateRunningScaryStateSystem, MainThreadEventGroup>();
        plan.Create<DisableScaryStateSystem, MainThreadEventGroup>();
    }
}
