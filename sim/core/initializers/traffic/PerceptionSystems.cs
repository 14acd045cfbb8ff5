/*
 * Registers the detection systems in the plan's world when TrafficInitializer.Initialize reaches
 * this step. Two independent checks decide what is created, so a city can get both sets, one or
 * neither. The raycast set depends further on whether the Kelvo simulation is on.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems by which cars detect pedestrians and obstacles ahead.</summary>
static class PerceptionSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (plan.Settings.HasPedestrian && plan.Cars.DetectNpcMode == DetectNpcMode.Calculate)
            CreateLookout(plan);
        // Not an alternative to the check above: with DetectNpcMode.Calculate and
        // DetectObstacleMode.Hybrid, HasRaycast is true and both sets are created.
        if (plan.HasRaycast)
            CreateCasts(plan);
    }

    static void CreateLookout(TrafficPlan plan)
    {
        PeopleMap.Create(plan.World);
        plan.Create<TrafficNpcCalculateObstacleSystem>();
    }

    static void CreateCasts(TrafficPlan plan)
    {
        plan.Create<TrafficEnableRaycastSystem>();
        if (plan.Settings.KelvoSimulation)
            plan.Create<TrafficRaycastObstacleSystem>();
        else
        {
            plan.Create<TrafficSceneRaycastTargetSetterSystem>();
            plan.Create<TrafficSceneRaycastObstacleSystem>();
        }
        plan.Create<TrafficRaycastEnableCustomTargetSelectorSystem>();
        plan.Create<TrafficRaycastDisableCustomTargetSelectorSystem1>();
        plan.Create<TrafficRaycastDisableCustomTargetSelectorSystem2>();
    }
}
