using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Sim;

/// <summary>Cars that are bodies of their own: what moves them, turns their wheels and has them feel each other.</summary>
static class EntityCarSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (!plan.Settings.KelvoSimulation) return;
        if (CullsWheels(plan)) CreateWheelCulling(plan);
        if (plan.Cars.SimplePhysicsEntity) plan.Create<TrafficPhysicsMovementSystem, TrafficFixedUpdateGroup>();
        if (!plan.Settings.KelvoPhysics) return;
        if (plan.Cars.CustomPhysicsEntity) CreateWheelPhysics(plan.World);
        if (plan.Cars.NoPhysicsEntity) return;
        if (plan.Settings.CullPhysics && plan.Cars.CullPhysics)
        {
            plan.Create<PhysicsWarmupCleanupSystem, MainThreadEventGroup>();
            plan.Create<RevertTrafficCulledPhysicsSystem, MainThreadEventGroup>();
        }
        if (plan.Settings.CarHitCollisionReaction) CreateCollisions(plan);
    }

    public static void CreateForClient(TrafficPlan plan)
    {
        if (!plan.Settings.KelvoSimulation) return;
        if (plan.Settings.KelvoPhysics && plan.Cars.CustomPhysicsEntity) CreateWheelPhysics(plan.World);
        CreateSimpleWheels(plan);
        if (CullsWheels(plan)) CreateWheelCulling(plan);
    }

    static bool CullsWheels(TrafficPlan plan) => plan.Cars.CullWheelSupported && plan.Cars.CullWheels || plan.Cars.CullPhysics;

    static void CreateWheelCulling(TrafficPlan plan)
    {
        plan.Create<TrafficEnableWheelSystem, LateSimulationGroup>();
        plan.Create<TrafficDisableWheelSystem, SimulationGroup>();
        plan.Create<TrafficCullWheelSystem, LateEventGroup>();
    }

    static void CreateCollisions(TrafficPlan plan)
    {
        plan.Create<CarContactCollectorSystem, EarlyJobGroup>();
        plan.Create<TrafficCollisionEventSystem, PhysicsTriggerGroup>();
        plan.Create<TrafficCollisionStateSystem, MainThreadEventGroup>();
    }

    public static void CreateWheelPhysics(EntityWorld world)
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<VehicleToWheelsSystem, PhysicsSimGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<WheelTransformSystem, BeforeTransformGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<WheelSimulationSystem, PhysicsSimGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<VehicleInputSystem, PreEarlyJobGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<WheelContactSystem, RaycastGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<VehicleApplyImpulseSystem, PhysicsSimGroup>(world);
    }

    public static void CreateSimpleWheels(TrafficPlan plan)
    {
        if (plan.Settings.KelvoSimulation && plan.Settings.WheelSystemSupport) plan.Create<CarSimpleWheelSystem, TrafficFixedUpdateGroup>();
    }
}
