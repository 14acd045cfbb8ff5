/*
 * Lays the base of the pedestrian simulation: the people map, states, idle time and arrival at
 * nodes, with optional parts for capacity and events.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim;

/// <summary>Creates the systems for pedestrians' states and for walking from node to node.</summary>
static class WalkingSystems
{
    public static void Create(PedestrianPlan plan, bool isSingleplayer)
    {
        PeopleMap.Create(plan.World);
        // The entities are queried once, now. Spawn points with the tag must therefore exist
        // before this runs, or the capacity system is not created.
        if (plan.World.Entities.Query().All<SpawnCapacityTag>() is { IsEmpty: false })
            plan.Create<PedestrianNodeCapacitySystem>();
        plan.Create<PedestrianStateSystem>();
        if (isSingleplayer)
            plan.Create<PoolNoRagdollSystem>();
        plan.Create<IdleTimeSystem>();
        // A missing config leaves the event system out, just as a disabled event does.
        if (plan.World.TryToGetConfig(out DestinationConfigReference destinations, logException: true)
            && destinations.Config.InvokePostReachEvent)
            plan.Create<PostReachTargetEventSystem>();
        if (plan.Settings.InvokeSpawnEvent)
            plan.Create<SpawnEventSystem>();
        plan.Create<DefaultReachProccesingSystem>();
        plan.Create<ProcessDefaultNodeSystem>();
    }
}
