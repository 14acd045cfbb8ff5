using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>What people do, and how they find their way from node to node.</summary>
static class WalkingSystems
{
    public static void Create(PedestrianPlan plan, bool isSingleplayer)
    {
        PeopleMap.Create(plan.World);
        if (plan.World.Entities.Query().All<SpawnCapacityTag>() is { IsEmpty: false }) plan.Create<PedestrianNodeCapacitySystem, HashMapGroup>();
        plan.Create<PedestrianStateSystem, PreEarlyJobGroup>();
        if (isSingleplayer) plan.Create<PoolNoRagdollSystem, LateEventGroup>();
        plan.Create<IdleTimeSystem, MainThreadEventGroup>();
        if (DefaultWorldUtils.TryToGetConfig(out DestinationConfigReference destinations, logException: true) && destinations.Config.InvokePostReachEvent)
            plan.Create<PostReachTargetEventSystem, MainThreadEventGroup>();
        if (plan.Settings.InvokeSpawnEvent) plan.Create<SpawnEventSystem, SpawnerGroup>();
        plan.Create<DefaultReachProccesingSystem, MainThreadEventGroup>();
        plan.Create<ProcessDefaultNodeSystem, PreEarlyJobGroup>();
    }
}
