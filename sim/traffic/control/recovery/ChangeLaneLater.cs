using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// A vehicle stands and waits for a gap in the lane on which its route goes on. It drives on, and
/// <see cref="TrafficFixedRouteLaneSystem"/> looks for a gap farther ahead.
/// </summary>
sealed class ChangeLaneLater(EntityWorld world, double after) : Remedy(world, after)
{
    /// <summary>Metres of its own lane that a vehicle needs to change farther ahead.</summary>
    const float RoomAhead = 40;

    readonly Query waiting = world.Entities.Query()
        .All<TrafficFixedRouteTag, TrafficWaitForChangeLaneTag, TrafficChangeLaneRequestedPositionComponent>()
        .All<TrafficPathComponent, TrafficDestinationComponent, TrafficStateComponent, LocalTransform>();

    protected override void Find(double now)
    {
        foreach (var chunk in waiting)
            foreach (var i in chunk)
                Note(chunk.Entities[i], now);
    }

    protected override bool Help(Entity vehicle, in Trouble trouble)
    {
        var graph = Entities.Singleton<PathGraphSystem.Singleton>();
        var lane = Entities.Read<TrafficPathComponent>(vehicle).CurrentGlobalPathIndex;
        if (!graph.Exist(lane)
            || Vector3.Distance(Entities.Read<LocalTransform>(vehicle).Position, graph.GetEndPosition(lane)) < RoomAhead)
            return false;
        Entities.RemoveIdleState(vehicle, TrafficIdleState.WaitForChangeLane);
        Entities.Remove<TrafficWaitForChangeLaneTag>(vehicle);
        Entities.Remove<TrafficChangeLaneRequestedPositionComponent>(vehicle);
        Course.JoinNearby(Entities, graph, vehicle, lane);
        return true;
    }
}
