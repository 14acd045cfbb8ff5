/*
 * Registers the systems for public transport in two steps. Those for fixed routes can also be
 * requested alone, through TrafficInitializer, and then no setting is checked. The remaining ones
 * are created only here, if TrafficPublicSupport is on.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems for fixed routes and for the stops of buses and trams.</summary>
static class TransitSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (!plan.Settings.TrafficPublicSupport)
            return;
        RegisterFixedRouteSystems(plan.World);
        plan.Create<TrafficPublicIdleSystem>();
        plan.Create<TrafficPublicInitSystem>();
        plan.Create<TrafficPublicRouteCleanerSystem>();
        plan.Create<TrafficPublicStationCleanupSystem>();
        plan.Create<TrafficPublicNodeAvailableSystem>();
        plan.Create<TrafficPublicSpawnerSystem>();
    }

    /// <summary>
    /// May be called repeatedly and in any order with Create, since ignoreDuplicate accepts systems
    /// that exist already.
    /// </summary>
    public static void RegisterFixedRouteSystems(EntityWorld world)
    {
        world.CreateAndAddSystemUnmanaged<TrafficFixedRouteChangeLaneReachedSystem>(ignoreDuplicate: true);
        world.CreateAndAddSystemUnmanaged<TrafficFixedRouteSwitchTargetNodeSystem>(ignoreDuplicate: true);
        world.CreateAndAddSystemUnmanaged<TrafficFixedRouteLaneSystem>(ignoreDuplicate: true);
    }
}
