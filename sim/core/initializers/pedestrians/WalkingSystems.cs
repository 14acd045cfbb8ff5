using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>What people do, and how they find their way from node to node.</summary>
static class WalkingSystems
{
    public static void Create(PedestrianPlan plan, bool isSingleplayer)
    {
        // Traffic looks out for people by the same map.
        if (DefaultWorldUtils.TryToGetConfig(out NpcCommonConfigReference npcs, logException: true) && npcs.Config.HashEnabled)
            plan.Create<NpcHashMapSystem, HashMapGroup>(ignoreDuplicate: true);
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
