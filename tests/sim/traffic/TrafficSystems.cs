/*
 * Registers the traffic light, speed limit, avoidance, input, movement and culling systems in a
 * test's entity world, placing each in the system group named beside it. The group is part of the
 * set-up, as it takes the place of an order between these calls.
 */
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Traffic;

namespace Streethaul.Tests.Sim;

/// <summary>The systems that a drive's start-up would create for cars without bodies.</summary>
static class TrafficSystems
{
    public static void Create(EntityWorld world)
    {
        Add<TrafficLightStateSystem, PreEarlyJobGroup>();
        Add<TrafficSpeedLimitSystem, EarlyJobGroup>();
        Add<TrafficAvoidanceSystem, SimulationGroup>();
        Add<TrafficCustomDestinationSystem, SimulationGroup>();
        Add<TrafficAvoidanceEventPlaybackSystem, MainThreadEventPlaybackGroup>();
        Add<TrafficSimpleMovementSystem, TrafficFixedUpdateGroup>();
        Add<TrafficSpeedRotationSystem, PreEarlyJobGroup>();
        Add<TrafficInputSystem, TrafficInputGroup>();
        Add<TrafficAvoidJamSystem, TrafficLateSimulationGroup>();
        Add<TrafficCullStuckedSystem, LateEventGroup>();

        // The constraints make the compiler refuse a pair whose system and group are swapped.
        void Add<TSystem, TGroup>() where TSystem : EntitySystem where TGroup : SystemGroup =>
            DefaultWorldUtils.CreateAndAddSystemUnmanaged<TSystem, TGroup>(world);
    }
}
