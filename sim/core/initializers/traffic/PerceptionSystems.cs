using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>How cars see people and what stands ahead.</summary>
static class PerceptionSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (plan.Settings.HasPedestrian && plan.Cars.DetectNpcMode == DetectNpcMode.Calculate) CreateLookout(plan);
        if (plan.HasRaycast) CreateCasts(plan);
    }

    static void CreateLookout(TrafficPlan plan)
    {
        PeopleMap.Create(plan.World);
        plan.Create<TrafficNpcCalculateObstacleSystem, HashMapGroup>();
    }

    static void CreateCasts(TrafficPlan plan)
    {
        plan.Create<TrafficEnableRaycastSystem, EarlyEventGroup>();
        if (plan.Settings.KelvoSimulation) plan.Create<TrafficRaycastObstacleSystem, RaycastGroup>();
        else
        {
            plan.Create<TrafficSceneRaycastTargetSetterSystem, BeginSimulationGroup>();
            plan.Create<TrafficSceneRaycastObstacleSystem, PreEarlyJobGroup>();
        }
        plan.Create<TrafficRaycastEnableCustomTargetSelectorSystem, MainThreadEventGroup>();
        plan.Create<TrafficRaycastDisableCustomTargetSelectorSystem1, MainThreadEventGroup>();
        plan.Create<TrafficRaycastDisableCustomTargetSelectorSystem2, MainThreadEventGroup>();
    }
}
