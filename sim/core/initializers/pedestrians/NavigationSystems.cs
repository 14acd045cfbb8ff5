using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Creates the systems by which pedestrians get round cars and each other, mostly on the navigation mesh.</summary>
public static class NavigationSystems
{
    /// <summary>
    /// Creates the systems by which entities plan and follow paths on the navigation mesh. Armed characters need them in any city.
    /// </summary>
    public static void CreatePaths(EntityWorld world)
    {
        Create<PathDestinationSystem>();
        Create<PathSystem>();
        Create<PathMeshQuerySystem>();
        Create<PathPlanSystem>();
        Create<UpdateNavAgentTargetSystem>();
        Create<NavAgentCleanStateSystem1>();
        Create<NavAgentCleanStateSystem2>();
        Create<NavAgentNavigationSystem>();

        void Create<TSystem>() where TSystem : EntitySystem => world.CreateAndAddSystemUnmanaged<TSystem>(ignoreDuplicate: true);
    }

    /// <summary>Creates the systems for detours on the navigation mesh, in which cars are holes.</summary>
    internal static void CreateOnMesh(PedestrianPlan plan)
    {
        CreatePaths(plan.World);
        plan.Create<NpcRecalculateNavTargetSystem>();
        if (plan.People.pedestrianNavigationType == NpcNavigationType.Persist)
            plan.Create<NavAgentPersistTargetListenerSystem>();
        else
            plan.Create<RevertNavAgentTargetSystem>();
        if (!plan.CarsAreObstacles)
            Log.Info(
                "PedestrianGlobalInitializer. ObstacleAvoidanceType.CalcNavPath enabled for pedestrians. Make sure, that NavMesh obstacle for traffic is enabled in the traffic settings");
    }

    /// <summary>Creates the systems for detours along the corners of a rectangle round the car.</summary>
    internal static void CreateLocal(PedestrianPlan plan, bool hasAntistuck)
    {
        plan.Create<NpcRecalculateNavTargetSystem>();
        plan.Create<LocalAvoidanceObstacleSystem>();
        if (hasAntistuck)
            plan.Create<AntistuckActivateLocalAvoidanceSystem>();
        plan.Create<FollowAvoidanceSystem>();
        plan.Create<DisableAvoidanceSystem>();
        plan.Create<ForceDisableAvoidanceSystem>();
    }

    /// <summary>Creates the systems for crowd avoidance that stays on the navigation mesh.</summary>
    internal static void CreateCrowdOnMesh(PedestrianPlan plan)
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
