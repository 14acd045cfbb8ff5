/*
 * Adds car systems in stages, each guarded by a stricter setting. Create serves the simulating
 * world and returns early as soon as a stage is ruled out, so the place of a system among the
 * returns decides when it exists. CreateForClient gives a client the wheels but neither simple
 * physics movement nor collisions. Both share the helpers for wheel physics and wheel culling.
 */
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Sim;

/// <summary>Creates the systems for cars whose physics is simulated on entities: movement, wheels and collisions.</summary>
static class EntityCarSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (!plan.Settings.KelvoSimulation)
            return;
        if (CullsWheels(plan))
            CreateWheelCulling(plan);
        // Stands before the KelvoPhysics test, so simple cars get their movement system even with
        // that setting off.
        if (plan.Cars.SimplePhysicsEntity)
            plan.Create<TrafficPhysicsMovementSystem>();
        if (!plan.Settings.KelvoPhysics)
            return;
        if (plan.Cars.CustomPhysicsEntity)
            CreateWheelPhysics(plan.World);
        if (plan.Cars.NoPhysicsEntity)
            return;
        // Both the general setting and the cars must allow culled physics.
        if (plan.Settings.CullPhysics && plan.Cars.CullPhysics)
        {
            plan.Create<PhysicsWarmupCleanupSystem>();
            plan.Create<RevertTrafficCulledPhysicsSystem>();
        }
        if (plan.Settings.CarHitCollisionReaction)
            CreateCollisions(plan);
    }

    public static void CreateForClient(TrafficPlan plan)
    {
        if (!plan.Settings.KelvoSimulation)
            return;
        if (plan.Settings.KelvoPhysics && plan.Cars.CustomPhysicsEntity)
            CreateWheelPhysics(plan.World);
        CreateSimpleWheels(plan);
        if (CullsWheels(plan))
            CreateWheelCulling(plan);
    }

    /// <summary>
    /// &amp;&amp; binds tighter than ||, so culled physics is enough by itself: with CullWheels
    /// false and CullPhysics true the result is true.
    /// </summary>
    static bool CullsWheels(TrafficPlan plan) => plan.Cars.CullWheelSupported && plan.Cars.CullWheels || plan.Cars.CullPhysics;

    static void CreateWheelCulling(TrafficPlan plan)
    {
        plan.Create<TrafficEnableWheelSystem>();
        plan.Create<TrafficDisableWheelSystem>();
        plan.Create<TrafficCullWheelSystem>();
    }

    static void CreateCollisions(TrafficPlan plan)
    {
        plan.Create<CarContactCollectorSystem>();
        plan.Create<TrafficCollisionEventSystem>();
        plan.Create<TrafficCollisionStateSystem>();
    }

    /// <summary>
    /// Tests no settings itself, so the caller must decide whether the world needs wheel physics.
    /// </summary>
    public static void CreateWheelPhysics(EntityWorld world)
    {
        world.CreateAndAddSystemUnmanaged<VehicleToWheelsSystem>();
        world.CreateAndAddSystemUnmanaged<WheelTransformSystem>();
        world.CreateAndAddSystemUnmanaged<WheelSimulationSystem>();
        world.CreateAndAddSystemUnmanaged<VehicleInputSystem>();
        world.CreateAndAddSystemUnmanaged<WheelContactSystem>();
        world.CreateAndAddSystemUnmanaged<VehicleApplyImpulseSystem>();
    }

    public static void CreateSimpleWheels(TrafficPlan plan)
    {
        // KelvoSimulation is tested again because this method can also be called on its own.
        if (plan.Settings.KelvoSimulation && plan.Settings.WheelSystemSupport)
            plan.Create<CarSimpleWheelSystem>();
    }
}
