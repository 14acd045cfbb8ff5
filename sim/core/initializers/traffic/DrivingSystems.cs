using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Speed, lights, steering and throttle, and how cars that no scene object carries move.</summary>
static class DrivingSystems
{
    public static void Create(TrafficPlan plan)
    {
        plan.Create<TrafficLightStateSystem, PreEarlyJobGroup>();
        plan.Create<TrafficStartInitSystem, PreEarlyJobGroup>();
        plan.Create<TrafficSpeedLimitSystem, EarlyJobGroup>();
        if (plan.Settings.KelvoSimulation) DefaultWorldUtils.SwitchActiveManagedSystem<BeforeRigvoFixedStepGroup>(plan.World, false);
        if (plan.Cars.NoPhysicsEntity || plan.Cars.CullPhysics) plan.Create<TrafficSimpleMovementSystem, TrafficFixedUpdateGroup>();
        if (plan.Cars.HasRotationLerp) plan.Create<TrafficSpeedRotationSystem, PreEarlyJobGroup>();
        CreateInput(plan);
    }

    static void CreateInput(TrafficPlan plan)
    {
        if (plan.Cars.CustomPhysicsEntity) plan.Create<TrafficVehicleCustomInputSystem, TrafficInputGroup>();
        if (!DefaultWorldUtils.TryToGetConfig(out TrafficBehaviorConfigReference behaviors) || !behaviors.Config.IsEnabled)
        {
            plan.Create<TrafficInputSystem, TrafficInputGroup>();
            return;
        }
        plan.Create<TrafficBehaviorInitSystem, MainThreadEventGroup>();
        if (DefaultWorldUtils.AnyTemplate<TrafficCustomBehaviorComponent>()) plan.Create<TrafficCustomBehaviorInitSystem, MainThreadEventGroup>();
        plan.Create<TrafficInputBehaviorSystem, TrafficInputGroup>();
    }
}
