using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Controls buses and trams at a stop: stand still, open the doors, wait for pedestrians to get out and in, drive on.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class TrafficPublicIdleSystem : BeginSimulationSystemBase
{
    const float StandingSpeed = 0.01f; // m/s; the doors stay closed as long as the vehicle rolls at all

    /// <summary>A vehicle opens its doors only within half its length plus these metres of its stop.</summary>
    const float Reach = 10;

    Query vehicles = null!;
    float now;

    protected override void OnCreate()
    {
        base.OnCreate();
        vehicles = Entities.Query()
            .All<TrafficPublicIdleComponent, TrafficPublicExitSettingsComponent, TrafficStateComponent, TrafficIdleTag>()
            .All<TrafficPublicIdleSettingsComponent, CarCapacityComponent, SpeedComponent, TrafficNodeLinkedComponent>()
            .Present<TrafficPublicExitCompleteTag>();
        RunsOnlyWith(vehicles);
    }

    protected override void OnUpdate()
    {
        now = (float)World.Time.ElapsedTime;
        foreach (var chunk in vehicles)
        {
            var stops = chunk.Write<TrafficPublicIdleComponent>();
            foreach (var i in chunk)
                if (ContinueStop(chunk, i, ref stops[i]))
                    Leave(
                        chunk.Entities[i],
                        chunk.Read<TrafficNodeLinkedComponent>()[i].LinkedPlace,
                        ref chunk.Write<TrafficStateComponent>()[i]);
        }
    }

    /// <summary>Continues the stop, possibly by several states in one frame. Returns whether the vehicle can drive on.</summary>
    bool ContinueStop(Chunk chunk, int i, ref TrafficPublicIdleComponent stop)
    {
        ref readonly var settings = ref chunk.Read<TrafficPublicIdleSettingsComponent>()[i];
        var place = chunk.Read<TrafficNodeLinkedComponent>()[i].LinkedPlace;
        if (stop.StationState == StationState.Default)
        {
            stop.NodeEntity = place;
            stop.StationState = StationState.WaitingForStop;
        }
        if (stop.StationState == StationState.WaitingForStop)
        {
            if (chunk.Read<SpeedComponent>()[i].ValueAbs >= StandingSpeed)
                return false;
            if (HasPassed(place, chunk.Entities[i]))
                return true;
            stop.DeactivateTime = now + settings.IdleTimeAfterStop;
            stop.StationState = StationState.IdleAfterStop;
        }
        if (stop.StationState == StationState.IdleAfterStop)
        {
            if (now < stop.DeactivateTime)
                return false;
            stop.StationState = StationState.Proccesing;
            stop.DeactivateTime =
                now + VantrelMathematicsExtension.GetRandomValue(settings.MinIdleTime, settings.MaxIdleTime, now, chunk.Entities[i].Index);
            OpenDoors(chunk.Entities[i]);
            foreach (var wagon in Trains.WagonsOf(Entities, chunk.Entities[i]))
                OpenDoors(wagon.Entity);
        }
        if (!Entities.Has<TrafficNodeCapacityComponent>(place))
            return true;
        var canTakeMore = chunk.Read<CarCapacityComponent>()[i].AvailableCapacity != 0;
        return now >= stop.DeactivateTime && !HasToWait(place, canTakeMore);
    }

    /// <summary>
    /// Whether the vehicle was pushed so far past its stop that pedestrians there can't reach its doors. Nothing can push
    /// trains.
    /// </summary>
    bool HasPassed(Entity place, Entity vehicle) =>
        !Entities.Has<TrainTag>(vehicle)
        && Entities.TryRead(place, out LocalToWorld there)
        && Entities.TryRead(vehicle, out BoundsComponent size)
        && Vector3.Distance(there.Position, Entities.Read<LocalTransform>(vehicle).Position) > size.Extents.Z + Reach;

    /// <summary>Chooses at random how many seats become free. If none does, pedestrians may get in at once.</summary>
    void OpenDoors(Entity vehicle)
    {
        if (!Entities.Has<TrafficPublicExitSettingsComponent>(vehicle) || !Entities.TryRead(vehicle, out CarCapacityComponent capacity))
            return;
        ref var exit = ref Entities.Write<TrafficPublicExitSettingsComponent>(vehicle);
        var spread = Math.Max(exit.MaxPedestrianExitCount - exit.MinPedestrianExitCount, 1);
        var count = exit.MinPedestrianExitCount + VantrelMathematicsExtension.GetRandomGen(now, vehicle).NextInt(spread);
        count = Math.Min(count, capacity.EnteredCount);
        if (count < 1)
        {
            Entities.SetEnabled<TrafficPublicExitCompleteTag>(vehicle, true);
            return;
        }
        exit.CurrentPedestrianExitCount = count;
        Entities.SetEnabled<TrafficPublicProccessExitTag>(vehicle, true);
    }

    /// <summary>Whether somebody is on his way to the doors, or may still be called.</summary>
    bool HasToWait(Entity place, bool canTakeMore)
    {
        foreach (var node in StopNodes.Of(Entities, place))
            if (Entities.TryRead(node.PedestrianNodeEntity, out DynamicBuffer<WaitQueueElement>? queue)
                && queue is { Length: > 0 }
                && (canTakeMore || queue[0].Activated))
                return true;
        return false;
    }

    void Leave(Entity vehicle, Entity place, ref TrafficStateComponent state)
    {
        if (Entities.Has<TrafficNodeCapacityComponent>(place))
        {
            Entities.Write<TrafficNodeCapacityComponent>(place).UnlinkNode();
            StopNodes.CloseQueues(Entities, place);
        }
        GetCommandBuffer().Remove<TrafficNodeLinkedComponent>(vehicle);
        state.RemoveIdleState<TrafficPublicIdleComponent>(Entities, GetCommandBuffer(), vehicle, TrafficIdleState.PublicTransportStop);
        CloseDoors(vehicle);
        foreach (var wagon in Trains.WagonsOf(Entities, vehicle))
            CloseDoors(wagon.Entity);
    }

    /// <summary>Pedestrians who haven't got out yet stay in the vehicle.</summary>
    void CloseDoors(Entity vehicle)
    {
        if (Entities.Has<TrafficPublicExitCompleteTag>(vehicle))
            Entities.SetEnabled<TrafficPublicExitCompleteTag>(vehicle, false);
        if (Entities.Has<TrafficPublicProccessExitTag>(vehicle))
            Entities.SetEnabled<TrafficPublicProccessExitTag>(vehicle, false);
    }
}

/// <summary>Stops calling pedestrians to a vehicle that was removed while it stood at their stop.</summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class TrafficPublicStationCleanupSystem : CleanupSystem<TrafficPublicIdleComponent>
{
    protected override Query Choose(Query holders) => holders.Absent<CarCapacityComponent>();

    protected override void Release(Entity holder, TrafficPublicIdleComponent stop) => StopNodes.CloseQueues(Entities, stop.NodeEntity);
}

/// <summary>The nodes at which pedestrians wait for a vehicle at a stop.</summary>
static class StopNodes
{
    static readonly DynamicBuffer<ConnectedPedestrianNodeElement> none = new();

    internal static DynamicBuffer<ConnectedPedestrianNodeElement> Of(EntityManager entities, Entity stop) =>
        entities.TryRead(stop, out DynamicBuffer<ConnectedPedestrianNodeElement>? nodes) && nodes is not null ? nodes : none;

    /// <summary>Stops calling the waiting pedestrians to the vehicle.</summary>
    internal static void CloseQueues(EntityManager entities, Entity stop)
    {
        foreach (var node in Of(entities, stop))
            if (entities.Has<NodeProcessWaitQueueTag>(node.PedestrianNodeEntity))
                entities.SetEnabled<NodeProcessWaitQueueTag>(node.PedestrianNodeEntity, false);
    }
}
