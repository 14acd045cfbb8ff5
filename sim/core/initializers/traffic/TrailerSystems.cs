/*
 * Registers trailer systems according to the settings and to which templates the world holds. The
 * templates are looked up once, during this call, so they must be in the world before it. One
 * system is independent of trailer support.
 */
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems for trailers and other vehicles with several bodies.</summary>
static class TrailerSystems
{
    public static void Create(TrafficPlan plan)
    {
        // Stands before the check of TrailerSupport, so custom targets work without trailers.
        if (plan.World.AnyTemplate<TrafficDestinationSharedConfig>())
            plan.Create<TrafficTargetCustomSystem>();
        if (!plan.Settings.TrailerSupport)
            return;
        plan.Create<TrafficTrailerTargetSystem>();
        if (plan.Settings.KelvoSimulation)
            plan.Create<TrafficTrailerInitSystem>();
        else
        {
            // TrainSystems, which TrafficInitializer runs earlier, may have created this system
            // already.
            plan.Create<PoolLinkedHybridEntitySystem>(ignoreDuplicate: true);
            plan.Create<TrafficSceneTrailerInitSystem>();
        }
        if (plan.Cars.CullPhysics)
            plan.Create<TrafficTrailerCollisionSystem>();
        if (plan.World.AnyTemplate<TrailerSubEntity>())
            plan.Create<TrafficTrailerCopySystem>();
        plan.Create<TrafficTrailerChangeLaneInitSystem>();
        plan.Create<TrafficTrailerLaneChangeSyncSystem>();
        if (plan.World.AnyTemplate<LongVehicleTag>())
            plan.Create<TrafficLongVehicleInitSystem>();
    }
}
