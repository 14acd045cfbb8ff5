using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>How people move, keep clear of cars and of each other, and get free again.</summary>
static class PedestrianAvoidanceSystems
{
    public static void Create(PedestrianPlan plan)
    {
        var avoidance = plan.Settings.NavigationSupport ? plan.People.obstacleAvoidanceType : ObstacleAvoidanceType.Disabled;
        if (avoidance == ObstacleAvoidanceType.CrowdAvoidance)
        {
            plan.Create<CrowdAvoidanceSystem, HashMapGroup>();
            plan.Create<PedestrianAvoidanceMovementSystem, PedestrianFixedSimulationGroup>();
        }
        else plan.Create<PedestrianMovementSystem, PreEarlyJobGroup>();
        if (DefaultWorldUtils.TryToGetConfig(out AntistuckConfigReference antistuck, logException: true) && antistuck.Config.AntistuckEnabled) CreateAntistuck(plan);
        if (FindsCollisions(plan.People)) plan.Create<CalculateCollisionSystem, SimulationGroup>();
    }

    /// <summary>Bodies that don't exist can't collide, so the cars' outlines have to do. A crowd finds out by itself.</summary>
    static bool FindsCollisions(PedestrianSettingsConfig people) => !people.CustomCollisionSystem && people.pedestrianCollisionType switch
    {
        CollisionType.Calculate => true,
        CollisionType.Physics => people.NoPhysics,
        _ => false,
    };

    static void CreateAntistuck(PedestrianPlan plan)
    {
        plan.Create<AntistuckActivateSystem, MainThreadEventGroup>();
        plan.Create<AntistuckTargetSystem, LateEventGroup>();
        plan.Create<AntistuckMovementSystem, PedestrianFixedSimulationGroup>();
        plan.Create<AntistuckDeactivateSystem, MainThreadEventGroup>();
    }
}
