using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Routes, and the stops of buses and trams.</summary>
static class TransitSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (!plan.Settings.TrafficPublicSupport) return;
        RegisterFixedRouteSystems(plan.World);
        plan.Create<TrafficPublicIdleSystem, MainThreadEventGroup>();
        plan.Create<TrafficPublicInitSystem, StructuralInitGroup>();
        plan.Create<TrafficPublicRouteCleanerSystem, CleanupGroup>();
        plan.Create<TrafficPublicStationCleanupSystem, CleanupGroup>();
        plan.Create<TrafficPublicNodeAvailableSystem, TrafficLateSimulationGroup>();
        plan.Create<TrafficPublicSpawnerSystem, SpawnerGroup>();
    }

    public static void RegisterFixedRouteSystems(EntityWorld world)
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficFixedRouteChangeLaneReachedSystem, EarlyJobGroup>(world, ignoreDuplicate: true);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficFixedRouteSwitchTargetNodeSystem, TrafficProcessNodeGroup>(world, ignoreDuplicate: true);
    }
}
