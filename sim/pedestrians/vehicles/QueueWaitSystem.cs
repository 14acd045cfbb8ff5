using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Sends pedestrians who queue at a stop to the doors of the waiting vehicle, one after another.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class QueueWaitSystem : BeginSimulationSystemBase
{
    const float CustomAchieveEntryPointDistance = 0.5f; // metres

    readonly List<Entity> entryEntitiesBuffer = [];
    Query stops = null!;
    float now;

    protected override void OnCreate()
    {
        base.OnCreate();
        stops = Entities.Query()
            .All<NodeProcessWaitQueueTag, DynamicBuffer<WaitQueueElement>, WaitQueueComponent, NodeLinkedTrafficNodeComponent>()
            .All<LocalToWorld>();
        RunsOnlyWith(stops);
    }

    protected override void OnUpdate()
    {
        now = (float)World.Time.ElapsedTime;
        foreach (var chunk in stops)
            foreach (var i in chunk)
            {
                if (!Entities.TryRead(chunk.Read<NodeLinkedTrafficNodeComponent>()[i].LinkedEntity, out TrafficNodeCapacityComponent place)
                    || !Entities.Has<LocalToWorld>(place.CarEntity))
                    continue; // the vehicle may have been removed at its stop
                var vehicle = NearestPart(place.CarEntity, chunk.Read<LocalToWorld>()[i].Position);
                if (IsOpen(vehicle))
                    CallNext(
                        chunk.Entities[i],
                        vehicle,
                        chunk.Read<DynamicBuffer<WaitQueueElement>>()[i],
                        ref chunk.Write<WaitQueueComponent>()[i]);
            }
    }

    /// <summary>
    /// Returns the nearest wagon with free seats, or the engine if that is nearer. If the engine is full, pedestrians wait beside it.
    /// </summary>
    Entity NearestPart(Entity vehicle, Vector3 stop)
    {
        var nearest = vehicle;
        var nearestSquared = DistanceSquared(vehicle);
        foreach (var wagon in Trains.WagonsOf(Entities, vehicle))
        {
            // The wagon may have been removed.
            if (!Entities.TryRead(wagon.Entity, out CarCapacityComponent capacity) || capacity.AvailableCapacity < 1)
                continue;
            var distanceSquared = DistanceSquared(wagon.Entity);
            if (distanceSquared >= nearestSquared)
                continue;
            nearestSquared = distanceSquared;
            nearest = wagon.Entity;
        }
        return nearest;

        float DistanceSquared(Entity part) => Vector3.DistanceSquared(Entities.Read<LocalToWorld>(part).Position, stop);
    }

    /// <summary>Pedestrians may board once all passengers who get out have left.</summary>
    bool IsOpen(Entity vehicle) =>
        Entities.Has<TrafficPublicExitCompleteTag>(vehicle) && Entities.IsEnabled<TrafficPublicExitCompleteTag>(vehicle);

    void CallNext(Entity stop, Entity vehicle, DynamicBuffer<WaitQueueElement> queue, ref WaitQueueComponent state)
    {
        if (now < state.LastActiveTimeStamp)
            return;
        state.LastActiveTimeStamp = now + VantrelMathematicsExtension.GetRandomValue(
            Entities.Read<TrafficPublicExitSettingsComponent>(vehicle).EnterExitDelayDuration, now, stop.Index);
        if (!Entities.TryRead(vehicle, out DynamicBuffer<VehicleEntryElement>? doors) || doors is not { Length: > 0 })
            return;
        // Those in front of him are on their way to the doors, and each of them needs a seat.
        for (var i = 0; i < Math.Min(queue.Length, Entities.Read<CarCapacityComponent>(vehicle).AvailableCapacity); i++)
        {
            if (queue[i].Activated)
                continue;
            queue[i].Activated = true;
            state.ActivatedCount++;
            if (Entities.Has<DestinationComponent>(queue[i].PedestrianEntity))
                Call(queue[i].PedestrianEntity, vehicle, doors);
            return;
        }
    }

    void Call(Entity pedestrian, Entity vehicle, DynamicBuffer<VehicleEntryElement> doors)
    {
        var door = ChooseDoor(pedestrian, Entities.Read<LocalToWorld>(vehicle), doors);
        ref var destination = ref Entities.Write<DestinationComponent>(pedestrian);
        destination = new DestinationComponent
        {
            Value = Entities.Read<LocalToWorld>(door).Position,
            PreviousDestination = destination.Value,
            DestinationNode = door,
            PreviuosDestinationNode = destination.DestinationNode,
        };
        destination.SetCustomAchieveDistance(CustomAchieveEntryPointDistance);
        GetCommandBuffer().LetGo(pedestrian, RestLeader.Instance);
    }

    /// <summary>Chooses a door on the pedestrian's side of the vehicle, or any door if there is none.</summary>
    Entity ChooseDoor(Entity pedestrian, LocalToWorld vehicle, DynamicBuffer<VehicleEntryElement> doors)
    {
        var offset = Entities.Read<LocalTransform>(pedestrian).Position - vehicle.Position;
        var isOnRight = Vector3.Dot(offset, vehicle.Right) > 0;
        entryEntitiesBuffer.Clear();
        foreach (var door in doors)
            if (door.RightSide == isOnRight)
                entryEntitiesBuffer.Add(door.EntryPointEntity);
        return entryEntitiesBuffer.Count > 0
            ? entryEntitiesBuffer[pedestrian.Index % entryEntitiesBuffer.Count]
            : doors[pedestrian.Index % doors.Length].EntryPointEntity;
    }
}

/// <summary>
/// Removes pedestrians from the queue when they no longer stand in it. Whoever is called keeps his place until he boards or turns back, so
/// that the vehicle waits for him. If something makes him stop on the way, such as a fall or an order, he loses it.
/// </summary>
[CreatedOnRequest]
[RunsIn<CleanupGroup>]
public sealed class CleanQueueWaitSystem : CleanupSystem<WaitQueueLinkedComponent>
{
    protected override Query Choose(Query holders) => holders;

    protected override bool IsEntitled(Entity holder, WaitQueueLinkedComponent place)
    {
        var stands = Entities.IsEnabled<IdleTag>(holder);
        return Leader.Of(Entities, holder) switch
        {
            RestLeader => stands,
            null or { Walks: true } => !stands && WalksToDoor(Entities, holder),
            _ => false,
        };
    }

    static bool WalksToDoor(EntityManager entities, Entity person) =>
        entities.IsEnabled<AliveTag>(person)
        && entities.TryRead(person, out DestinationComponent destination)
        && entities.Has<VehicleLinkComponent>(destination.DestinationNode);

    protected override void Release(Entity holder, WaitQueueLinkedComponent place) => Release(Entities, holder, place.NodeEntity);

    internal static void LeaveQueue(EntityManager entities, Entity person)
    {
        if (!entities.TryRead(person, out WaitQueueLinkedComponent place) || WalksToDoor(entities, person))
            return;
        Release(entities, person, place.NodeEntity);
        entities.Remove<WaitQueueLinkedComponent>(person);
    }

    static void Release(EntityManager entities, Entity holder, Entity stop)
    {
        if (!entities.TryRead(stop, out DynamicBuffer<WaitQueueElement>? queue) || queue is null)
            return;
        for (var i = 0; i < queue.Length; i++)
        {
            if (queue[i].PedestrianEntity.Index != holder.Index)
                continue;
            ref var state = ref entities.Write<WaitQueueComponent>(stop);
            if (queue[i].Activated && state.ActivatedCount >= 1)
                state.ActivatedCount--;
            queue.RemoveAt(i);
            ref var capacity = ref entities.Write<NodeCapacityComponent>(stop);
            if (capacity.MaxAvailableCount >= 1)
                capacity = capacity.Leave();
            return;
        }
    }
}
