using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>The ways round cars that need more than a crowd's forces.</summary>
static class NavigationSystems
{
    /// <summary>Paths on the navigation mesh, out of which cars cut themselves.</summary>
    public static void CreateOnMesh(PedestrianPlan plan)
    {
        plan.Create<PathDestinationSystem, FixedStepGroup>();
        plan.Create<PathSystem, InitGroup>();
        plan.Create<PathMeshQuerySystem, LateInitGroup>();
        plan.Create<PathPlanSystem, SimulationGroup>();
        plan.Create<NpcRecalculateNavTargetSystem, NavSimulationGroup>();
        plan.Create<UpdateNavAgentTargetSystem, NavSimulationGroup>();
        plan.Create<NavAgentCleanStateSystem1, MainThreadEventGroup>();
        plan.Create<NavAgentCleanStateSystem2, MainThreadEventGroup>();
        plan.Create<NavAgentNavigationSystem, NavSimulationGroup>();
        if (plan.People.pedestrianNavigationType == NpcNavigationType.Persist) plan.Create<NavAgentPersistTargetListenerSystem, NavSimulationGroup>();
        else plan.Create<RevertNavAgentTargetSystem, MainThreadEventGroup>();
        if (!plan.CarsAreObstacles)
            Log.Info("PedestrianGlobalInitializer. ObstacleAvoidanceType.CalcNavPath enabled for pedestrians. Make sure, that NavMesh obstacle for traffic is enabled in the traffic settings");
    }

    /// <summary>Detours by the corners of a rectangle round the car.</summary>
    public static void CreateLocal(PedestrianPlan plan, bool hasAntistuck)
    {
        plan.Create<NpcRecalculateNavTargetSystem, NavSimulationGroup>();
        plan.Create<LocalAvoidanceObstacleSystem, NavSimulationGroup>();
        if (hasAntistuck) plan.Create<AntistuckActivateLocalAvoidanceSystem, StructuralSystemGroup>();
        plan.Create<FollowAvoidanceSystem, NavSimulationGroup>();
        plan.Create<DisableAvoidanceSystem, MainThreadEventGroup>();
        plan.Create<ForceDisableAvoidanceSystem, MainThreadEventGroup>();
    }

    /// <summary>A crowd that keeps to the navigation mesh.</summary>
    public static void CreateCrowdOnMesh(PedestrianPlan plan)
    {
        plan.Create<NavMeshQueryCleanSystem, BeforeDestroyGroup>();
        plan.Create<NavMeshQueryHolderSystem, LateInitGroup>();
        plan.Create<NavMeshQueryAllocateSystem, BeginSimulationGroup>();
        plan.Create<CrowdAvoidanceNavMeshSystem, HashMapGroup>();
        if (plan.CarsAreObstacles)
            Log.Info("PedestrianGlobalInitializer: Crowd Avoidance NavMesh is enabled for pedestrians, but it's not compatible with HasNavObstacle because it's already avoiding vehicles. Either disable HasNavObstacle or set the Crowd Avoidance navigation method instead");
        plan.Create<PedestrianAvoidanceMovementSystem, PedestrianFixedSimulationGroup>();
    }
}
