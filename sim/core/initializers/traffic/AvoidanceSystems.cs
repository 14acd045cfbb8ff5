/*
 * Decides which of the systems for getting past obstacles a traffic world needs. Create adds the
 * moves that avoidance and backing up share, then one kind of avoidance, and finally jam
 * avoidance, which depends on its own config alone.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems by which cars drive round each other when blocked, and avoid jams.</summary>
static class AvoidanceSystems
{
    public static void Create(TrafficPlan plan)
    {
        // Backing up needs these systems even when avoidance is off. A single test for both
        // reasons keeps them from being created twice.
        if (plan.Settings.AvoidanceSupport || BacksUpWhenLost(plan))
            CreateMoves(plan);
        if (plan.Settings.AvoidanceSupport)
            CreateAvoidance(plan);
        if (plan.World.TryToGetConfig(out TrafficObstacleConfigReference obstacles, logException: true)
            && obstacles.Config.SelectOtherPathDuringJam)
            plan.Create<TrafficAvoidJamSystem>();
    }

    static bool BacksUpWhenLost(TrafficPlan plan) =>
        plan.World.TryToGetConfig(out TrafficDestinationConfigReference destinations)
        && destinations.Config.OutOfPathMethod == OutOfPathResolveMethod.Backward;

    /// <summary>Creates the systems that let a car leave its lane for a while.</summary>
    static void CreateMoves(TrafficPlan plan)
    {
        plan.Create<TrafficCustomDestinationSystem>();
        plan.Create<TrafficAvoidanceEventPlaybackSystem>();
    }

    static void CreateAvoidance(TrafficPlan plan)
    {
        if (!plan.World.TryToGetConfig(out TrafficCollisionConfigReference collisions, logException: true)
            || !collisions.Config.AvoidStuckedCollision)
            return;
        // Advanced avoidance also needs raycasts and cars with physics. If Advanced is chosen but
        // HasRaycast is false, the code goes on to the simpler systems below.
        if (collisions.Config.AvoidanceType == AvoidanceType.Advanced && plan.HasRaycast && !plan.Cars.NoPhysicsEntity)
        {
            plan.Create<TrafficAdvancedAvoidanceSystem>();
            return;
        }
        if (!plan.Cars.NoPhysicsEntity)
            plan.Create<TrafficSceneCollisionSystem>();
        plan.Create<TrafficAvoidanceSystem>();
    }
}
