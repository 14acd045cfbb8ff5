using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>The rays that cars cast to see what stands ahead.</summary>
static class PerceptionSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (!plan.HasRaycast) return;
        plan.Create<TrafficEnableRaycastSystem, EarlyEventGroup>();
        if (!plan.Settings.KelvoSimulation)
        {
            plan.Create<TrafficSceneRaycastTargetSetterSystem, BeginSimulationGroup>();
            plan.Create<TrafficSceneRaycastObstacleSystem, PreEarlyJobGroup>();
        }
        plan.Create<TrafficRaycastEnableCustomTargetSelectorSystem, MainThreadEventGroup>();
        plan.Create<TrafficRaycastDisableCustomTargetSelectorSystem1, MainThreadEventGroup>();
        plan.Create<TrafficRaycastDisableCustomTargetSelectorSystem2, MainThreadEventGroup>();
    }
}
