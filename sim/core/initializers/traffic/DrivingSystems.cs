/*
 * Sets up the core of driving for each traffic world: lights, start, speed limits and then the
 * input that steers the cars. Movement without physics and smooth rotation are added only for cars
 * that need them.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems for speed, traffic lights, steering and throttle, and for moving cars without physics.</summary>
static class DrivingSystems
{
    public static void Create(TrafficPlan plan)
    {
        plan.Create<TrafficLightStateSystem>();
        plan.Create<TrafficStartInitSystem>();
        plan.Create<TrafficSpeedLimitSystem>();
        if (plan.Settings.KelvoSimulation)
            plan.World.SwitchActiveManagedSystem<BeforeRigvoFixedStepGroup>(false);
        // Cars whose physics can be culled need this as well as cars that have none.
        if (plan.Cars.NoPhysicsEntity || plan.Cars.CullPhysics)
            plan.Create<TrafficSimpleMovementSystem>();
        if (plan.Cars.HasRotationLerp)
            plan.Create<TrafficSpeedRotationSystem>();
        CreateInput(plan);
    }

    static void CreateInput(TrafficPlan plan)
    {
        if (plan.Cars.CustomPhysicsEntity)
            plan.Create<TrafficVehicleCustomInputSystem>();
        // Input comes from either TrafficInputSystem or the behaviour systems, not from both. A
        // missing behaviour config counts as disabled.
        if (!plan.World.TryToGetConfig(out TrafficBehaviorConfigReference behaviors) || !behaviors.Config.IsEnabled)
        {
            plan.Create<TrafficInputSystem>();
            return;
        }
        plan.Create<TrafficBehaviorInitSystem>();
        if (plan.World.AnyTemplate<TrafficCustomBehaviorComponent>())
            plan.Create<TrafficCustomBehaviorInitSystem>();
        plan.Create<TrafficInputBehaviorSystem>();
    }
}
