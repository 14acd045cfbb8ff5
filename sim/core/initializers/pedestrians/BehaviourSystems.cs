using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Talking, fleeing and dying.</summary>
static class BehaviourSystems
{
    public static void Create(PedestrianPlan plan)
    {
        if (plan.Settings.TalkingSupport)
        {
            plan.Create<StopTalkStateSystem, MainThreadEventGroup>();
            plan.Create<DisableTalkStateSystem, MainThreadEventGroup>();
            plan.Create<SwitchTalkingKeySystem, MainThreadEventGroup>();
        }
        if (plan.Settings.HealthSystemSupport && plan.People.hasRagdoll) plan.Create<PedestrianDespawnSystem, MainThreadEventGroup>();
        if (!plan.Settings.PedestrianTriggerSystemSupport) return;
        plan.Create<LifeTimeEntitySystem, DestroyGroup>();
        plan.Create<ActivateRunningScaryStateSystem, MainThreadEventGroup>();
        plan.Create<DisableScaryStateSystem, MainThreadEventGroup>();
    }
}
