using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Trailers, and vehicles that consist of several bodies.</summary>
static class TrailerSystems
{
    public static void Create(TrafficPlan plan)
    {
        if (DefaultWorldUtils.AnyTemplate<TrafficDestinationSharedConfig>()) plan.Create<TrafficTargetCustomSystem, TrafficLateSimulationGroup>();
        if (!plan.Settings.TrailerSupport) return;
        plan.Create<TrafficTrailerTargetSystem, LateInitGroup>();
        if (plan.Settings.KelvoSimulation) plan.Create<TrafficTrailerInitSystem, EarlySceneSyncGroup>();
        else
        {
            plan.Create<PoolLinkedHybridEntitySystem, DestroyGroup>(ignoreDuplicate: true);
            plan.Create<TrafficSceneTrailerInitSystem, EarlySceneSyncGroup>();
        }
        if (DefaultWorldUtils.AnyTemplate<TrailerSubEntity>()) plan.Create<TrafficTrailerCopySystem, SceneSyncGroup>();
        plan.Create<TrafficTrailerChangeLaneInitSystem, MainThreadEventGroup>();
        plan.Create<TrafficTrailerLaneChangeSyncSystem, MainThreadEventGroup>();
        if (DefaultWorldUtils.AnyTemplate<LongVehicleTag>()) plan.Create<TrafficLongVehicleInitSystem, EarlySceneSyncGroup>();
    }
}
