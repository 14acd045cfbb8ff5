/*
 * Turns off traffic groups and single systems in a world by passing false for each type.
 * TrafficInitializer.Initialize calls it when HasTraffic is false, and then returns without
 * creating any traffic systems. Nothing in this class turns them on again.
 */
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim;

/// <summary>Disables the systems that a city without traffic doesn't need.</summary>
static class TrafficSwitch
{
    public static void Off(EntityWorld world)
    {
        world.SwitchActiveManagedSystem<TrafficProcessNodeGroup>(false);
        world.SwitchActiveManagedSystem<TrafficFixedUpdateGroup>(false);
        world.SwitchActiveManagedSystem<TrafficSimulationGroup>(false);
        world.SwitchActiveManagedSystem<TrafficInputGroup>(false);
        world.SwitchActiveManagedSystem<TrafficAreaSimulationGroup>(false);
        world.SwitchActiveManagedSystem<TrafficLateSimulationGroup>(false);
        world.SwitchActiveManagedSystem<BeforeRigvoFixedStepGroup>(false);
        world.SwitchActiveManagedSystem<SceneSyncGroup>(false);
        // The types above are managed and these four are unmanaged, so each kind needs its own
        // switch method. A type moved between the kinds must change its call too.
        world.SwitchActiveUnmanagedSystem<TrafficNodeAvailableSystem>(false);
        world.SwitchActiveUnmanagedSystem<TrafficIdleAtNodeSystem>(false);
        world.SwitchActiveUnmanagedSystem<TrafficNodeCalculateOverlapSystem>(false);
        world.SwitchActiveUnmanagedSystem<CarHashMapSystem>(false);
    }
}
