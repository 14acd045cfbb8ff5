using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim;

/// <summary>Switches off what a city without traffic doesn't need.</summary>
static class TrafficSwitch
{
    public static void Off(EntityWorld world)
    {
        DefaultWorldUtils.SwitchActiveManagedSystem<TrafficProcessNodeGroup>(world, false);
        DefaultWorldUtils.SwitchActiveManagedSystem<TrafficFixedUpdateGroup>(world, false);
        DefaultWorldUtils.SwitchActiveManagedSystem<TrafficSimulationGroup>(world, false);
        DefaultWorldUtils.SwitchActiveManagedSystem<TrafficInputGroup>(world, false);
        DefaultWorldUtils.SwitchActiveManagedSystem<TrafficAreaSimulationGroup>(world, false);
        DefaultWorldUtils.SwitchActiveManagedSystem<TrafficLateSimulationGroup>(world, false);
        DefaultWorldUtils.SwitchActiveManagedSystem<BeforeRigvoFixedStepGroup>(world, false);
        DefaultWorldUtils.SwitchActiveManagedSystem<SceneSyncGroup>(world, false);
        DefaultWorldUtils.SwitchActiveUnmanagedSystem<TrafficNodeAvailableSystem>(world, false);
        DefaultWorldUtils.SwitchActiveUnmanagedSystem<TrafficIdleAtNodeSystem>(world, false);
        DefaultWorldUtils.SwitchActiveUnmanagedSystem<TrafficNodeCalculateOverlapSystem>(world, false);
        DefaultWorldUtils.SwitchActiveUnmanagedSystem<CarHashMapSystem>(world, false);
    }
}
