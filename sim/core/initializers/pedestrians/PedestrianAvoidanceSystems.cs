/*
 * Chooses how pedestrians move from the avoidance type, the antistuck config and the physics
 * settings. Create first lets the avoidance type add its own systems, partly through
 * NavigationSystems, then adds the movement, progress and antistuck systems, and last the
 * collision systems. The antistuck flag is read once and used twice, for local avoidance and for
 * the general antistuck systems.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Creates the systems by which pedestrians move, avoid cars and each other, and free themselves when stuck.</summary>
static class PedestrianAvoidanceSystems
{
    public static void Create(PedestrianPlan plan)
    {
        // Without navigation support the configured type is ignored. Disabled matches no case
        // below, so such pedestrians get only the plain movement system.
        var avoidance = plan.Settings.NavigationSupport ? plan.People.obstacleAvoidanceType : ObstacleAvoidanceType.Disabled;
        var hasAntistuck = plan.World.TryToGetConfig(out AntistuckConfigReference antistuck, logException: true)
            && antistuck.Config.AntistuckEnabled;
        switch (avoidance)
        {
            case ObstacleAvoidanceType.SimpleNavMesh:
                NavigationSystems.CreateOnMesh(plan);
                break;
            case ObstacleAvoidanceType.LocalAvoidance:
                NavigationSystems.CreateLocal(plan, hasAntistuck);
                break;
            case ObstacleAvoidanceType.CrowdAvoidance:
                plan.Create<CrowdAvoidanceSystem>();
                plan.Create<PedestrianAvoidanceMovementSystem>();
                break;
            case ObstacleAvoidanceType.CrowdAvoidanceNavMesh:
                NavigationSystems.CreateCrowdOnMesh(plan);
                break;
        }
        // Both crowd types have already added PedestrianAvoidanceMovementSystem in the switch, so
        // they do not get PedestrianMovementSystem as well.
        var isCrowd = avoidance is ObstacleAvoidanceType.CrowdAvoidance or ObstacleAvoidanceType.CrowdAvoidanceNavMesh;
        if (isCrowd)
            plan.Create<LeadBetweenCarsSystem>();
        else
            plan.Create<PedestrianMovementSystem>();
        plan.Create<ProgressSystem>();
        if (hasAntistuck)
            CreateAntistuck(plan);
        CreateCollisions(plan);
    }

    /// <summary>Collisions of pedestrians without physics are calculated from the cars' outlines.</summary>
    static void CreateCollisions(PedestrianPlan plan)
    {
        var hasPhysics = plan.Settings.SimulationType != PhysicsSimulationType.None;
        if (hasPhysics && !plan.People.NoPhysics)
            plan.Create<PhysicsCollisionStateSystem>();
        var collisions = plan.People.pedestrianCollisionType;
        // Physics collisions need a simulation and pedestrians that take part in it. With
        // SimulationType None, for example, hasPhysics is false and Physics becomes Calculate.
        if (collisions == CollisionType.Physics && (!hasPhysics || plan.People.NoPhysics))
            collisions = CollisionType.Calculate;
        if (collisions == CollisionType.Calculate)
        {
            // A custom collision system replaces only the calculation; the reaction to collisions
            // is still created.
            if (!plan.People.CustomCollisionSystem)
                plan.Create<CalculateCollisionSystem>();
            plan.Create<ReactionCollisionSystem>();
        }
        else if (collisions == CollisionType.Physics && plan.Settings.KelvoPhysics)
        {
            plan.Create<ReactionCollisionSystem>();
            plan.Create<PhysicsCollisionEventSystem>();
        }
    }

    static void CreateAntistuck(PedestrianPlan plan)
    {
        plan.Create<AntistuckActivateSystem>();
        plan.Create<AntistuckTargetSystem>();
        plan.Create<AntistuckMovementSystem>();
        plan.Create<AntistuckDeactivateSystem>();
    }
}
