using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Creates the systems by which pedestrians plan a detour round cars.</summary>
static class NavigationSystems
{
    /// <summary>Detours on the navigation mesh, in which cars are holes.</summary>
    public static void CreateOnMesh(PedestrianPlan plan)
    {
        plan.Create<PathDestinationSystem>();
        plan.Create<PathSystem>();
        plan.Create<PathMeshQuerySystem>();
        plan.Create<PathPlanSystem>();
        plan.Create<NpcRecalculateNavTargetSystem>();
        plan.Create<UpdateNavAgentTargetSystem>();
        plan.Create<NavAgentCleanStateSystem1>();
        plan.Create<NavAgentCleanStateSystem2>();
        plan.Create<NavAgentNavigationSystem>();
        if (plan.People.pedestrianNavigationType == NpcNavigationType.Persist)
            plan.Create<NavAgentPersistTargetListenerSystem>();
        else
            plan.Create<RevertNavAgentTargetSystem>();
        if (!plan.CarsAreObstacles)
            Log.Info(
                "PedestrianGlobalInitializer. ObstacleAvoidanceType.CalcNavPath enabled for pedestrians. Make sure, that NavMesh obstacle for traffic is enabled in the traffic settings");
    }

    /// <summary>Detours along the corners of a rectangle round the car.</summary>
    public static void CreateLocal(PedestrianPlan plan, bool hasAntistuck)
    {
        plan.Create<NpcRecalculateNavTargetSystem>();
        plan.Create<LocalAvoidanceObstacleSystem>();
        if (hasAntistuck)
            plan.Create<AntistuckActivateLocalAvoidanceSystem>();
        plan.Create<FollowAvoidanceSystem>();
        plan.Create<DisableAvoidanceSystem>();
        plan.Create<ForceDisableAvoidanceSystem>();
    }

    /// <summary>Crowd avoidance that stays on the navigation mesh.</summary>
    public static void CreateCrowdOnMesh(PedestrianPlan plan)
    {
        plan.Create<NavMeshQueryCleanSystem>();
        plan.Create<NavMeshQueryHolderSystem>();
        plan.Create<NavMeshQueryAllocateSystem>();
        plan.Create<CrowdAvoidanceNavMeshSystem>();
        if (plan.CarsAreObstacles)
            Log.Info(
                "PedestrianGlobalInitializer: Crowd Avoidance NavMesh is enabled for pedestrians, but it's not compatible with HasNavObstacle because it's already avoiding vehicles. Either disable HasNavObstacle or set the Crowd Avoidance navigation method instead");
        plan.Create<PedestrianAvoidanceMovementSystem>();
    }
}
